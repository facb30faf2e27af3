namespace Fernwick;

public sealed partial class ServerUserData
{
    /// Also without an arena.
    public bool IsAllStarArenaTimeFinished()
    {
        if (allStarArenaPlayData is null) return true;
        var entered = multiPlayData.allStarData.arenaEndTimeTick;
        return (entered >= 1 ? entered : NetworkCommon.GetAllStarArenaEndTimeTicks(allStarArenaPlayData)) <= MultiPlayManager.SyncedUtcNow.Ticks;
    }

    public bool CanEnterNewAllStarArena(out DateTime start, out DateTime end)
    {
        (start, end) = (default, default);
        return MultiPlayManager.IsConnected && NetworkLogic.GetAllStarArenaContentsCycleTime(MultiPlayManager.SyncedUtcNow, out start, out end);
    }
}
