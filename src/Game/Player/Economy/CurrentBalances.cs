namespace Fernwick;

/// Balances as they are now: with what has come back since the last protocol. The next protocol will say the same.
public static class CurrentBalances
{
    public static int GetTimeAppliedHeart(PlayerView? player) =>
        player is null ? 0
            : Refilled(player.GetLife(), RefillRules.GetHeartMax(player), player.LastLifeFillTimeTicks, RefillRules.GetHeartFillTimeTicks());

    public static int GetTimeAppliedTicket(PlayerView? player) =>
        player is null ? 0
            : Refilled(player.GetTicket(), RefillRules.GetTicketMax(player), player.LastTicketFillTimeTicks, RefillRules.GetTicketFillTimeTicks());

    public static int GetTimeAppliedEnergy(PlayerView? player) =>
        player is null ? 0
            : Refilled(player.GetEnergy(), RefillRules.GetEnergyMax(), player.LastEnergyFillTimeTicks, RefillRules.GetEnergyFillTimeTicks());

    // ---- ticks until one more is back

    public static long GetTimeToNextHeart(PlayerView player) =>
        GetTimeToNext(player.LastLifeFillTimeTicks, RefillRules.GetHeartFillTimeTicks());
    public static long GetTimeToNextTicket(PlayerView player) =>
        GetTimeToNext(player.LastTicketFillTimeTicks, RefillRules.GetTicketFillTimeTicks());
    public static long GetTimeToNextEnergy(PlayerView player) =>
        GetTimeToNext(player.LastEnergyFillTimeTicks, RefillRules.GetEnergyFillTimeTicks());
    static long GetTimeToNext(long lastFillTicks, long period) => period - Math.Max(0, GameTimeManager.UtcNow.Ticks - lastFillTicks) % period;

    static int Refilled(int count, int max, long lastFillTicks, long period) =>
        count + RefillRules.TakeRefills(ref lastFillTicks, GameTimeManager.UtcNow, period, max - count);
}
