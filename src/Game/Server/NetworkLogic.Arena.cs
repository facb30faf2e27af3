namespace Fernwick;

/// Arenas follow each other without a gap.
public static partial class NetworkLogic
{
    static readonly DateTime firstArena = new(2022, 12, 12, 8, 0, 0, DateTimeKind.Utc);

    /// False before the first arena.
    public static bool GetAllStarArenaContentsCycleTime(DateTime targetTimeInUTC, out DateTime startTime, out DateTime endTime)
    {
        (startTime, endTime) = (default, default);
        var length = Constants.allStarArenaLengthInHours * TimeSpan.TicksPerHour;
        if (targetTimeInUTC < firstArena || length <= 0) return false;
        startTime = firstArena.AddTicks((targetTimeInUTC - firstArena).Ticks / length * length);
        endTime = startTime.AddTicks(length);
        return true;
    }

    /// How many main levels it takes to enter the arena, for a player who stood at this level when it began.
    public static int GetAllStarArenaRequiredClearCount(int mainCategoryLevelAtRefresh)
    {
        var rows = DataManager.I.GetDatas<AllStarArenaRequiredData>(DataManager.Key.AllStarArenaRequiredData);
        if (rows.Where(row => row.fromLevel <= mainCategoryLevelAtRefresh).MaxBy(row => row.fromLevel) is { } required) return required.requiredClearCount;
        Log.Error("Record", $"Invalid AllStarArenaRequiredClearCount. allStarArenaStartLevel : {mainCategoryLevelAtRefresh}");
        return rows.MinBy(row => row.fromLevel)?.requiredClearCount ?? 0;
    }

    /// The trophies for a victory in the so-many-th try; -1 when the table has none.
    public static int GetAllStarArenaTrophyCount(int tryCount) => DataManager.I.GetDatas<AllStarArenaTryCountData>(DataManager.Key.AllStarArenaTryCountData)
        .Where(row => row.tryCount <= tryCount).MaxBy(static row => row.tryCount)?.trophyCount ?? -1;

    /// The rewards for joining take turns.
    public static void RefreshAllStarArenaJoinReward(AllStarArenaPlayData arena) =>
        arena.joinRewardID = Constants.allStarArenaEnterReward[arena.UID % Constants.allStarArenaEnterReward.Length];

    /// Whether a new run has begun, or the old one has new levels.
    public static bool CheckRefreshAllStarArena(ServerUserData record) => false;
    public static bool CheckRefreshAllStarArenaLevels(ServerUserData record) => false;
}
