namespace Fernwick;

public static class ArenaLogs
{
    public static void SendAllStarArenaLog(int rank, ContentProgressType progressType, int trophies)
    {
        PlayLogs.LogContent(CloudLink.CUSTOM_PARAMETER_CONTENT_ALLSTAR_ARENA, progressType, rank);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.AllStarArena}", progressType, new() { statusRanking = rank, progress10000 = trophies });
    }
}
