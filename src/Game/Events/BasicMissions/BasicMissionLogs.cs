namespace Fernwick;

public static class BasicMissionLogs
{
    public static void SendStartBasicMissionLog(PlayerRecord.MissionData? mission) =>
        SendBasicMissionLog(ContentProgressType.Start, mission.TypeForLog());

    /// <summary>Sends a log for each mission that was paid. After the last mission it reports the end of the tasks.</summary>
    public static void SendCompleteBasicMissionLogs(Protocol_BasicMissionGetReward.ResponseParam response)
    {
        foreach (var (sequence, missionType) in response.sequenceInfoList)
        {
            if (response.isLast) SendBasicMissionLog(ContentProgressType.Clear, missionType);
            else SendBasicMissionLog(ContentProgressType.Progress, missionType, sequence);
        }
    }

    static void SendBasicMissionLog(ContentProgressType progressType, MissionType missionType, int sequence = 0) =>
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.BasicMission}", progressType,
            new() { missionType = PlayLogs.NameOf(missionType), progress1000 = sequence });
}
