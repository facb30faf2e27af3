namespace Fernwick;

/// Balances as they are now: with what has come back since the last protocol. The next protocol will say the same.
public static partial class MainAssetCommon
{
    public static int GetTimeAppliedHeart(ServerUserInfo? player) =>
        player is null ? 0
            : Refilled(player.GetLife(), NetworkLogic.GetHeartMax(player), player.LastHeartFillTimeTicks, NetworkLogic.GetHeartFillTimeTicks());

    public static int GetTimeAppliedTicket(ServerUserInfo? player) =>
        player is null ? 0
            : Refilled(player.GetTicket(), NetworkLogic.GetTicketMax(player), player.LastTicketFillTimeTicks, NetworkLogic.GetTicketFillTimeTicks());

    public static int GetTimeAppliedEnergy(ServerUserInfo? player) =>
        player is null ? 0
            : Refilled(player.GetEnergy(), NetworkLogic.GetEnergyMax(), player.LastEnergyFillTimeTicks, NetworkLogic.GetEnergyFillTimeTicks());

    // ---- ticks until one more is back

    public static long GetTimeToNextHeart(ServerUserInfo player) =>
        GetTimeToNext(player.LastHeartFillTimeTicks, NetworkLogic.GetHeartFillTimeTicks());
    public static long GetTimeToNextTicket(ServerUserInfo player) =>
        GetTimeToNext(player.LastTicketFillTimeTicks, NetworkLogic.GetTicketFillTimeTicks());
    public static long GetTimeToNextEnergy(ServerUserInfo player) =>
        GetTimeToNext(player.LastEnergyFillTimeTicks, NetworkLogic.GetEnergyFillTimeTicks());
    static long GetTimeToNext(long lastFillTicks, long period) => period - Math.Max(0, GameTimeManager.UtcNow.Ticks - lastFillTicks) % period;

    static int Refilled(int count, int max, long lastFillTicks, long period) =>
        count + NetworkLogic.TakeRefills(ref lastFillTicks, GameTimeManager.UtcNow, period, max - count);
}
