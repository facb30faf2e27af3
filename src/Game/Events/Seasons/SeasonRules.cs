namespace Fernwick;

/// The row of missions that an event has.
public static class SeasonRules
{
    /// Missions that the tables no longer have at their place begin anew; so do those that are missing.
    public static void MendContentEventQuest(PlayerRecord record, PlayerRecord.SeasonData seasonData, DateTime utcNow)
    {
        if (seasonData.IsReadyToStart() || DataManager.I.GetContentsEventData(seasonData.GetID()) is not { IsFrameDeal: false } row) return;
        var old = seasonData.missionDataList;
        var missions = DataManager.I.GetContentEventSequenceDataList(row.eventSequenceID).OrderBy(static step => step.sequence)
            .Select(static step => step.missionID).ToArray();
        seasonData.currentSequence = Math.Clamp(seasonData.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        seasonData.missionDataList = RefreshContentEventQuest(record, utcNow, row.eventSequenceID);
        foreach (var (i, id) in missions.Index())
            if (old.ElementAtOrDefault(i) is { } known && known.ID == id) seasonData.missionDataList[i] = known;
    }

    /// One mission for each step of the event.
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, int eventSequenceID) =>
    [
        .. DataManager.I.GetContentEventSequenceDataList(eventSequenceID).OrderBy(static row => row.sequence)
            .Select(row =>
                new PlayerRecord.MissionData { UID = record.GenerateNextMissionUID(), ID = row.missionID, addedTicks = utcNow.Ticks }),
    ];
}
