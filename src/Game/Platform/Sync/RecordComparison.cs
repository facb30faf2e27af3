namespace Fernwick;

/// Of two records of one player, the one that is further holds.
public static class RecordComparison
{
    /// Below zero when the first is behind.
    public static int Compare(PlayerRecord record, PlayerRecord other) => FirstDifference(
        record.level.CompareTo(other.level), EpisodeOf(record).CompareTo(EpisodeOf(other)),
        record.lastServerUploadTicks.CompareTo(other.lastServerUploadTicks));

    /// The same more exactly, for two computers that play one record.
    public static DataRefreshResult CompareDataForRefresh(PlayerRecord local, PlayerRecord remote) => FirstDifference(
        local.level.CompareTo(remote.level),
        EpisodeOf(local).CompareTo(EpisodeOf(remote)),
        local.lastPurchasedIAPTimeTicks.CompareTo(remote.lastPurchasedIAPTimeTicks),
        RunOf(local.allStarArenaPlayData).CompareTo(RunOf(remote.allStarArenaPlayData)),
        (local.allStarArenaPlayData?.currRound ?? 0).CompareTo(remote.allStarArenaPlayData?.currRound ?? 0),
        RunOf(local.grandCarnivalPlayData).CompareTo(RunOf(remote.grandCarnivalPlayData)),
        local.GetLoseStreakCount(LevelCategory.MAIN).CompareTo(remote.GetLoseStreakCount(LevelCategory.MAIN)),
        local.lastSaveTimeTicks.CompareTo(remote.lastSaveTimeTicks)) switch
    {
        < 0 => DataRefreshResult.BeOverwrittenByServer,
        > 0 => DataRefreshResult.OverwriteToServer,
        _ => DataRefreshResult.None,
    };

    static int FirstDifference(params ReadOnlySpan<int> differences)
    {
        foreach (var difference in differences) if (difference != 0) return difference;
        return 0;
    }

    static int EpisodeOf(PlayerRecord record) => record.mergeData?.currentEpisodeID ?? 0;
    static uint RunOf(ALevelCategoryPlayData? run) => run?.UID ?? 0;
}
