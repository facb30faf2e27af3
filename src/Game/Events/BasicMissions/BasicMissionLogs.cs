namespace Fernwick;

public static partial class MainAssetCommon
{
    public static void SendStartBasicMissionLog(MissionType missionType) => TrySendContentsLog($"{ContentsOpenType.BasicMission}", ContentProgressType.Start, missionType);

    /// One for each mission that was paid. The last of the chain ends it.
    public static void SendCompleteBasicMissionLogs(Protocol_BasicMissionGetReward.ResponseParam response)
    {
        foreach (var (sequence, missionType) in response.sequenceInfoList)
        {
            if (response.isLast) TrySendContentsLog($"{ContentsOpenType.BasicMission}", ContentProgressType.Clear, missionType);
            else TrySendContentsLog($"{ContentsOpenType.BasicMission}", ContentProgressType.Progress, missionType, progress1000: sequence);
        }
    }
}
