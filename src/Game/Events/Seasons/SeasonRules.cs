namespace Fernwick;

/// <summary>Rules for the missions of decorations and the parts of pictures.
/// Both are chosen when the player begins an event, and then stay.</summary>
public static class SeasonRules
{
    /// <summary>Days that an event takes players who win as many levels as its row (`paceWinCount`) expects.</summary>
    const double DaysForAll = 12;

    /// <summary>Returns how much of the event is left, from 0 to 1. Players who come later get less to do.</summary>
    public static double GetPartLeft(ContentsEventData row, DateTime utcNow) =>
        Math.Clamp((row.GetEndTicksInUtc() - utcNow.Ticks) / (DaysForAll * TimeSpan.TicksPerDay), 0, 1);

    /// <summary>Returns which part of the usual missions a player gets, by the days that are left. New players get more, because the levels that they
    /// have won so far may be from a single evening, and not from a whole parade.</summary>
    static double GetPartOfMissions(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        Math.Min(1, GetPartLeft(row, utcNow) * (Pace.IsNew(record) ? 4 : 1)) * (Pace.HasRoadAhead(record) ? 1 : Pace.PartBehindRoad);

    /// <summary>Updates missions after a change of the tables. Missions that are missing, or that are no longer at their place, begin anew.</summary>
    public static void MendMissions(PlayerRecord record, PlayerRecord.SeasonData seasonData, DateTime utcNow)
    {
        if (seasonData.IsReadyToStart() || DataManager.I.GetContentsEventData(seasonData.GetID()) is not { IsFrameDeal: false } row) return;
        var old = seasonData.missionDataList;
        // Find the player's sequence: the one that has the most missions in common with the old list.
        var missions = GetSteps(row).GroupBy(static step => step.ID, static (_, steps) => GetMissions(steps))
            .MaxBy(missions => missions.Count(id => old.Exists(mission => mission.ID == id))) ?? [];
        seasonData.currentSequence = Math.Clamp(seasonData.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        seasonData.missionDataList = [.. missions.Select((id, i) => old.ElementAtOrDefault(i) is { } known && known.ID == id
            ? known : MakeMission(record, utcNow, id))];
    }

    /// <summary>Returns one mission for each step of the event. Players who play more get larger ones.</summary>
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, ContentsEventData row) =>
        [.. GetMissions(GetSteps(row).ForPace(Pace.GetUsualPace(record) * GetPartOfMissions(record, row, utcNow), static step => step.paceWinCount))
            .Select(id => MakeMission(record, utcNow, id))];

    static IEnumerable<ContentsEventSequenceData> GetSteps(ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventSequenceData>()
            .Where(step => step.NamedID == row.eventSequenceID);

    static int[] GetMissions(IEnumerable<ContentsEventSequenceData> steps) =>
        [.. steps.OrderBy(static step => step.sequence).Select(static step => step.missionID)];

    /// <summary>Returns the ID of the parts for players who win `pace` levels during a parade.
    /// Players who win more levels need more of them for each part.</summary>
    public static int ChooseFrames(ContentsEventData row, double pace) =>
        DataManager.I.GetDatas<ContentsEventFrameDealData>()
            .Where(frame => frame.NamedID == row.frameDealID)
            .ForPace(pace, static frame => frame.paceWinCount).FirstOrDefault()?.ID ?? 0;

    /// <summary>Returns the parts that were chosen for this run, or those that the event's row names if the tables no longer have them.</summary>
    public static List<ContentsEventFrameDealData> GetFrames(ContentsEventData row, PlayerRecord.SeasonData? seasonData) =>
        DataManager.I.GetContentEventFrameDealData(seasonData?.frameDealID ?? 0) is { Count: > 0 } chosen
            ? chosen : DataManager.I.GetContentEventFrameDealData(row.frameDealID);

    /// <summary>True if the part is open. During its event, a picture is wrapped again and brings new rewards.
    /// At other times, the parts in the gallery count.</summary>
    public static bool IsOpen(PlayerRecord record, ContentsEventData row, int order, DateTime utcNow) =>
        record.HasFrameDeal(row.ID, row.contentsType, order) || !row.IsOn(utcNow) && record.HasInGallery(row, order);

    /// <summary>Returns how many parts of a picture are in the gallery.</summary>
    public static int CountParts(PlayerRecord record, ContentsEventData row) =>
        GetFrames(row, record.GetContentEventData(row.ID)).Count(frame => record.HasInGallery(row, frame.order));

    /// <summary>True if levels were won for this part, so that the player can unwrap it for free.</summary>
    internal static bool IsEarned(PlayerRecord.SeasonData? seasonData, ContentsEventFrameDealData frame) =>
        frame.IsFreeItem && seasonData?.currentObjectiveCount >= frame.winCount;

    /// <summary>Returns the IDs of rewards that are earned but not collected, in any event, and of those in the encore.</summary>
    public static List<int> FindWaitingPrizes(PlayerRecord record, DateTime utcNow) =>
        [.. (record.seasonDataList ?? []).SelectMany(seasonData => DataManager.I.GetContentsEventData(seasonData.GetID()) is { IsFrameDeal: true } row
            ? GetFrames(row, seasonData).Where(frame => IsEarned(seasonData, frame) && !IsOpen(record, row, frame.order, utcNow))
                .Select(static frame => frame.rewardID)
            : seasonData.missionDataList.Where(static mission => !mission.isRewarded && mission.IsAchieved())
                .Select(static mission => mission.GetRow()?.rewardID ?? 0)),
            .. EncoreRules.FindWrapped(record.encore).Select(static frame => frame.rewardID)];

    /// <summary>True if the player has won and collected everything in the event's present run.</summary>
    public static bool IsDone(PlayerRecord record, ContentsEventData row, DateTime utcNow) => record.GetContentEventData(row.ID) is { } seasonData
        && (row.IsFrameDeal ? GetFrames(row, seasonData).TrueForAll(frame => IsOpen(record, row, frame.order, utcNow))
            : seasonData.IsCompletedState());

    /// <summary>True if the thing is whole. A decoration must be made anew in each year.</summary>
    public static bool IsFinished(PlayerRecord record, ContentsEventData row) =>
        FindWhole(record, row.Kind).Any(old => row.IsDecoration ? old == row : old.IsSameAs(row));

    /// <summary>Returns all finished things of a kind, the latest first. The same one may be there from several years.</summary>
    public static IEnumerable<ContentsEventData> FindWhole(PlayerRecord record, KeepsakeKind kind) =>
        (record.seasonCollectionDataList ?? []).AsEnumerable().Reverse()
            .Where(kept => DataManager.I.GetContentsEventData(kept.ID) is { } row && row.Kind == kind && IsWhole(record, kept, row))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!);

    /// <summary>A decoration is whole with its last part, since parts come one after the other.</summary>
    static bool IsWhole(PlayerRecord record, SeasonCollectionData kept, ContentsEventData row) => row.IsDecoration
        ? kept.frameOrderList.Contains(row.PartCount)
        : GetFrames(row, record.GetContentEventData(row.ID)).All(frame => record.HasInGallery(row, frame.order));

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
