namespace Fernwick;

/// Lives, tickets and merge energy come back with time: up to which number, and how fast.
public static partial class NetworkLogic
{
    /// More while AddMaxLife3 is in force, judged at the last visit to the lobby.
    public static int GetHeartMax(ServerUserData record) =>
        Constants.heartMax + (record.IsActivatedTimeBasedItem(TimeBasedItemType.AddMaxLife3, record.lastLobbyUpdateTimeTicks)
            ? Common.ADDMAXLIFE_3 : 0);

    public static int GetHeartMax(ServerUserInfo player) => GetHeartMax(player.Record);
    public static int GetTicketMax(ServerUserData _) => Constants.ticketMax;
    public static int GetTicketMax(ServerUserInfo player) => GetTicketMax(player.Record);
    public static int GetEnergyMax() => Constants.energyMax;

    public static long GetHeartFillTimeTicks() => Constants.heartFillTimeMinute * TimeSpan.TicksPerMinute;
    public static long GetTicketFillTimeTicks() => Constants.ticketFillTimeMinute * TimeSpan.TicksPerMinute;
    public static long GetEnergyFillTimeTicks() => Constants.energyFillTimeMinute * TimeSpan.TicksPerMinute;

    /// How many have come back. Moves the time on by as many periods as there is room for. One that lies ahead was written while
    /// the clock was wrong: waiting for it could take years.
    public static int TakeRefills(ref long lastTicks, DateTime now, long period, int room)
    {
        lastTicks = Math.Clamp(lastTicks, 0, now.Ticks);
        if (room <= 0 || period <= 0) return 0;
        var count = (int)Math.Min((now.Ticks - lastTicks) / period, room);
        lastTicks += count * period;
        return count;
    }

    public static void RefillEnergy(ServerUserData record, DateTime now)
    {
        var count = TakeRefills(ref record.lastEnergyFillTimeTicks, now, GetEnergyFillTimeTicks(), GetEnergyMax() - record.GetEnergy());
        if (count > 0) record.AddEnergy_Rewarded(count);
    }

    // ---- what has no room: some of it is kept apart, the rest becomes time without limit

    public static int GetSurplusHeartMax() => Constants.surplusHeartMax;
    public static int GetSurplusTicketMax() => Constants.surplusTicketMax;
    public static int GetSurplusHeartEquivalentTimeMinute() => Constants.surplusHeartEquivalentTimeMinute;
    public static int GetSurplusTicketEquivalentTimeMinute() => Constants.surplusTicketEquivalentTimeMinute;
    public static string GetSurplusHeartSourceReward() => StringDataManager.I.GetString(Constants.surplusHeartSourceRewardStringID);
    public static string GetSurplusTicketSourceReward() => StringDataManager.I.GetString(Constants.surplusTicketSourceRewardStringID);

    /// What the last level cost, to where it was taken from.
    public static void ReturnPrice(ServerUserData record, CurrencyType currency)
    {
        if (currency == CurrencyType.Ticket)
        {
            if (record.lastConsumeTicketIsPurchased) record.AddTicket_Purchased(1);
            else record.AddTicket_Rewarded(1);
        }
        else if (currency == CurrencyType.Life)
        {
            if (record.lastConsumeLifeIsPurchased) record.AddLife_Purchased(1);
            else record.AddLife_Rewarded(1);
        }
    }
}
