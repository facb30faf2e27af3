namespace Fernwick;

public static class MergeLogs
{
    public static void SendMergeGoalLog(int goalElementID) =>
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.Merge}", ContentProgressType.Progress,
            new() { progress100 = CalcCompleteGoalCount(), progress10000 = goalElementID });

    public static void SendNextMergeEpisodeLog() =>
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.Merge}", ContentProgressType.Clear, new() { progress100 = CalcCompleteGoalCount() });

    static int CalcCompleteGoalCount() => Global.Player?.MergeData is { currentEpisodeID: > 0 } merge
        ? merge.mergeBaseElementDataList.Count(static element => MergeIDs.IsLandmark(element.ID)) : 0;
}
