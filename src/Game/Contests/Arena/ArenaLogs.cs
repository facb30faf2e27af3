namespace Fernwick;

public static partial class MainAssetCommon
{
    public static void SendAllStarArenaLog(int rank, ContentProgressType progressType, int trophies)
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_ALLSTAR_ARENA, progressType, rank);
        TrySendContentsLog($"{ContentsOpenType.AllStarArena}", progressType, new() { statusRanking = rank, progress10000 = trophies });
    }
}
