namespace Fernwick;

/// The missions of an event, or the parts of its picture. They are chosen when it begins for the player, and stay.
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
        var isLight = record.GetPace() < ConstDataManager.I.Data.seasonEventLightWinCount;
        return [.. GetMissions(row.eventSequenceID, isLight).Select(id => MakeMission(record, utcNow, id))];
    }

    static int[] GetMissions(int eventSequenceID, bool isLight) =>
    [
        .. DataManager.I.GetContentEventSequenceDataList(eventSequenceID).OrderBy(static step => step.sequence)
            .Select(step => isLight && step.lightMissionID != 0 ? step.lightMissionID : step.missionID),
    ];

    /// The same picture asks for more levels from those who play more.
    public static int ChooseFrames(PlayerRecord record, ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData)
            .Where(frame => frame.ID == row.frameDealID || frame.insteadOfID == row.frameDealID)
            .ForPaceOf(record, static frame => frame.paceWinCount).FirstOrDefault()?.ID ?? 0;

    /// Those that its row names when the tables have no longer what was chosen.
    public static List<ContentsEventFrameDealData> GetFrames(ContentsEventData row, PlayerRecord.SeasonData? seasonData) =>
        DataManager.I.GetContentEventFrameDealData(seasonData?.frameDealID ?? 0) is { Count: > 0 } chosen
            ? chosen : DataManager.I.GetContentEventFrameDealData(row.frameDealID);

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
