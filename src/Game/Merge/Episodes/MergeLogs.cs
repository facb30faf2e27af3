namespace Fernwick;

public static partial class MainAssetCommon
{
    public static void SendMergeGoalLog(int goalElementID) =>
        TrySendContentsLog($"{ContentsOpenType.Merge}", ContentProgressType.Progress,
            new() { progress100 = CalcCompleteGoalCount(), progress10000 = goalElementID });

    public static void SendNextMergeEpisodeLog() =>
        TrySendContentsLog($"{ContentsOpenType.Merge}", ContentProgressType.Clear, new() { progress100 = CalcCompleteGoalCount() });

    static int CalcCompleteGoalCount() => Global.ServerUserInfo?.MergeInfo is { currentEpisodeID: > 0 } merge
        ? merge.mergeBaseElementDataList.Count(static element => Common.IsMergeElementID_Goal(element.ID)) : 0;
}
