namespace Fernwick;

public static class AllStarArenaLogs
{
    internal static void DescribeAllStarArena(PlayerView player, PlayData log)
    {
        if (player.Contests.allStarData.sequence == AllStarArenaSequence.IsPlaying
            && player.AllStarArenaPlayData is { } arena && arena.GetCurrLevelData() is not null)
            log.user_status!.currentLevelID_category_3 = arena.currRound;
    }

    public static void SendAllStarArenaLog(int rank, ContentProgressType progressType, int trophies)
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentAllStarArena, progressType, rank);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.AllStarArena}", progressType, new() { statusRanking = rank, progress10000 = trophies });
    }
}
