namespace Fernwick;

/// The row of missions that an event has. It is chosen when the event begins for the player, and stays.
public static class SeasonRules
{
    /// Missions that the tables no longer have at their place begin anew; so do those that are missing.
    public static void MendContentEventQuest(PlayerRecord record, PlayerRecord.SeasonData seasonData, DateTime utcNow)
    {
        if (seasonData.IsReadyToStart() || DataManager.I.GetContentsEventData(seasonData.GetID()) is not { IsFrameDeal: false } row) return;
        var old = seasonData.missionDataList;
        var isLight = DataManager.I.GetContentEventSequenceDataList(row.eventSequenceID)
            .Exists(step => step.lightMissionID != 0 && old.Exists(mission => mission.ID == step.lightMissionID));
        var missions = GetMissions(row.eventSequenceID, isLight);
        seasonData.currentSequence = Math.Clamp(seasonData.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        seasonData.missionDataList = [.. missions.Select((id, i) => old.ElementAtOrDefault(i) is { } known && known.ID == id
            ? known : MakeMission(record, utcNow, id))];
    }

    /// One mission for each step of the event.
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, ContentsEventData row)
    {
        var last = record.seasonDataList.Where(other => other.GetID() != row.ID).MaxBy(static other => other.startTicks);
        var isLight = (last?.currentObjectiveCount ?? 0) < ConstDataManager.I.Data.seasonEventLightWinCount;
        return [.. GetMissions(row.eventSequenceID, isLight).Select(id => MakeMission(record, utcNow, id))];
    }

    static int[] GetMissions(int eventSequenceID, bool isLight) =>
    [
        .. DataManager.I.GetContentEventSequenceDataList(eventSequenceID).OrderBy(static step => step.sequence)
            .Select(step => isLight && step.lightMissionID != 0 ? step.lightMissionID : step.missionID),
    ];

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
