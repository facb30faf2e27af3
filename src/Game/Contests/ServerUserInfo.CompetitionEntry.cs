namespace Fernwick;

/// Whether a new contest can be entered now, and whether one still runs.
public sealed partial class ServerUserInfo
{
    public sealed partial class AsyncMultiPlayInfo
    {
        static DateTime Now => MultiPlayManager.SyncedNow;

        public static bool GetForestLeagueContentsCycleTime(DateTime targetTime, out DateTime startTime, out DateTime endTime) => Common.IsReleaseModeMultiPlay()
            ? GameTimeManager.IsInContentsCycle(targetTime, Constants.forestLeagueContentsCycle, Constants.forestLeagueContentsStartTimeInMinutes, Constants.forestLeagueContentsLengthInMinutes, out startTime, out endTime)
            : GameTimeManager.IsInContentsCycle(targetTime, Constants.forestLeagueDevContentsCycle, Constants.forestLeagueDevContentsStartTimeInMinutes, Constants.forestLeagueDevContentsLengthInMinutes, out startTime, out endTime);

        public static bool GetPonyRaceContentsCycleTime(DateTime targetTime, out DateTime startTime, out DateTime endTime) => Common.IsReleaseModeMultiPlay()
            ? GameTimeManager.IsInContentsCycle(targetTime, Constants.ponyRaceContentsCycle, Constants.ponyRaceContentsStartTimeInMinutes, Constants.ponyRaceContentsLengthInMinutes, out startTime, out endTime)
            : GameTimeManager.IsInContentsCycle(targetTime, Constants.ponyRaceDevContentsCycle, Constants.ponyRaceDevContentsStartTimeInMinutes, Constants.ponyRaceDevContentsLengthInMinutes, out startTime, out endTime);

        /// One league in each window, and none that would soon be over.
        public bool CanEnterNewForestLeague(int levelGroup, int level, bool isReleaseLevel, out DateTime startTime, out DateTime endTime, out bool isValidContentsCycle, out bool isNetworkConnected)
        {
            isNetworkConnected = MultiPlayManager.IsConnected;
            var lastEntry = Common.IsReleaseModeMultiPlay() ? Constants.forestLeagueMinDurationSingleInMinutes : Constants.forestLeagueDevMinDurationSingleInMinutes;
            isValidContentsCycle = GetForestLeagueContentsCycleTime(Now, out startTime, out endTime)
                && forestLeagueInfo.lastAttendedLeagueStartTimeTick != startTime.Ticks && Now < endTime.AddMinutes(-lastEntry);
            return isNetworkConnected && isValidContentsCycle;
        }

        /// Several races in each window.
        public bool CanEnterNewPonyRace(int levelGroup, int level, bool isReleaseLevel, int cycleAttendedCount, long lastAttendedStartTick,
            out DateTime startTime, out DateTime endTime, out bool isValidContentsCycle, out bool isNetworkConnected)
        {
            isNetworkConnected = MultiPlayManager.IsConnected;
            isValidContentsCycle = GetPonyRaceContentsCycleTime(Now, out startTime, out endTime)
                && !(lastAttendedStartTick == startTime.Ticks && cycleAttendedCount >= Constants.ponyRaceParticipationCap);
            return isNetworkConnected && isValidContentsCycle;
        }

        /// The protocols prepare each arena; the player enters it once.
        public bool CanEnterNewAllStarArena(int levelGroup, int level, bool isReleaseLevel, out DateTime startTime, out DateTime endTime)
        {
            (startTime, endTime) = (default, default);
            if (!MultiPlayManager.IsConnected || Global.ServerUserInfo is not { AllStarArenaPlayInfo: { } arena } player) return false;
            (startTime, endTime) = (new(Math.Max(arena.startTimeTicks, 0)), new(NetworkCommon.GetAllStarArenaEndTimeTicks(arena)));
            return MainAssetCommon.IsAllStarArenaEnabled(player) && player.multiPlayInfo.allStarInfo.arenaStartTimeTick < startTime.Ticks
                && startTime <= MultiPlayManager.SyncedUtcNow && MultiPlayManager.SyncedUtcNow < endTime;
        }
    }

    // ---- the arena opens when enough main levels were cleared since it began, or when there are no more

    public void GetAllStarArenaRequireLevel(out int requireLevel, out int totalRequireLevel)
    {
        if (AllStarArenaPlayInfo?.GetCurrLevelData() is null)
        {
            requireLevel = totalRequireLevel = NetworkLogic.GetAllStarArenaRequiredClearCount(Level);
            return;
        }
        totalRequireLevel = NetworkLogic.GetAllStarArenaRequiredClearCount(AllStarArenaPlayInfo.mainCategoryLevelAtRefresh);
        requireLevel = Math.Max(GetArenaLevel(AllStarArenaPlayInfo, totalRequireLevel) - Level, 0);
    }

    public bool IsSatisfiedThisArena(out int requireLevel)
    {
        if (AllStarArenaPlayInfo?.GetCurrLevelData() is null)
        {
            requireLevel = NetworkLogic.GetAllStarArenaRequiredClearCount(Common.LEVEL_DEFAULT);
            return false;
        }
        requireLevel = NetworkLogic.GetAllStarArenaRequiredClearCount(AllStarArenaPlayInfo.mainCategoryLevelAtRefresh);
        var target = GetArenaLevel(AllStarArenaPlayInfo, requireLevel);
        if (Level >= target || MainAssetCommon.IsAllStarArenaEnabled(this)) return true;
        requireLevel = target - Level;
        return false;
    }

    static int GetArenaLevel(AllStarArenaPlayData arena, int required)
    {
        var lastLevel = MainAssetCommon.GetReleaseVersionData(Common.ApplicationVersion)?.maxLevel ?? int.MaxValue - 1;
        return Math.Min(arena.mainCategoryLevelAtRefresh + required, lastLevel + 1);
    }

    public bool IsAllStarArenaTimeFinished()
    {
        if (AllStarArenaPlayInfo is null) return false;
        var end = multiPlayInfo.allStarInfo.arenaEndTimeTick;
        return (end >= 1 ? end : NetworkCommon.GetAllStarArenaEndTimeTicks(AllStarArenaPlayInfo)) <= MultiPlayManager.SyncedUtcNow.Ticks;
    }

    /// From 1. Stars that are not paid out yet count as trophies.
    public int CalculateAllStarArenaRanking()
    {
        var arena = multiPlayInfo.allStarInfo;
        var me = new MultiPlayUserInfo { currentTrophy = arena.currentTrophy + (AllStarArenaPlayInfo?.remainObtainedStar ?? 0), prevTrophy = arena.prevTrophy, lastUpdateTick = arena.lastUpdateTick };
        return Competitors.RankOf(me, arena.GetCompetitorList(), MultiPlayManager.SortAllStarArena);
    }
}
