namespace Fernwick;

/// Lives, tickets and merge energy come back with time: up to which number, and how fast.
public static class RefillRules
{
    public const int ADDMAXLIFE_3 = 3;

    /// More while AddMaxLife3 is in force, judged at the last visit to the lobby.
    public static int GetHeartMax(PlayerRecord record) =>
        ConstDataManager.I.Data.heartMax + (record.IsActivatedTimeBasedItem(TimeBasedItemType.AddMaxLife3, record.lastLobbyUpdateTimeTicks)
            ? ADDMAXLIFE_3 : 0);

    public static int GetHeartMax(PlayerView player) => GetHeartMax(player.Record);
    public static int GetTicketMax(PlayerRecord _) => ConstDataManager.I.Data.ticketMax;
    public static int GetTicketMax(PlayerView player) => GetTicketMax(player.Record);
    public static int GetEnergyMax() => ConstDataManager.I.Data.energyMax;

    public static long GetHeartFillTimeTicks() => ConstDataManager.I.Data.heartFillTimeMinute * TimeSpan.TicksPerMinute;
    public static long GetTicketFillTimeTicks() => ConstDataManager.I.Data.ticketFillTimeMinute * TimeSpan.TicksPerMinute;
    public static long GetEnergyFillTimeTicks() => ConstDataManager.I.Data.energyFillTimeMinute * TimeSpan.TicksPerMinute;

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

    public static void RefillEnergy(PlayerRecord record, DateTime now)
    {
        var count = TakeRefills(ref record.lastEnergyFillTimeTicks, now, GetEnergyFillTimeTicks(), GetEnergyMax() - record.GetEnergy());
        if (count > 0) record.AddEnergy_Rewarded(count);
    }

    // ---- what has no room: some of it is kept apart, the rest becomes time without limit

    public static int GetSurplusHeartMax() => ConstDataManager.I.Data.surplusHeartMax;
    public static int GetSurplusTicketMax() => ConstDataManager.I.Data.surplusTicketMax;
    public static int GetSurplusHeartEquivalentTimeMinute() => ConstDataManager.I.Data.surplusHeartEquivalentTimeMinute;
    public static int GetSurplusTicketEquivalentTimeMinute() => ConstDataManager.I.Data.surplusTicketEquivalentTimeMinute;
    public static string GetSurplusHeartSourceReward() => StringDataManager.I.GetString(ConstDataManager.I.Data.surplusHeartSourceRewardStringID);
    public static string GetSurplusTicketSourceReward() => StringDataManager.I.GetString(ConstDataManager.I.Data.surplusTicketSourceRewardStringID);

    /// What the last level cost, to where it was taken from.
    public static void ReturnPrice(PlayerRecord record, CurrencyType currency)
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
