namespace Fernwick;

/// The missions of an event, or the parts of its picture. They are chosen when it begins for the player, and stay.
public static class SeasonRules
{
    /// Who keeps to the pace of a row needs no more days for it.
    const double DaysForAll = 12;

    /// Only on the road do hard levels and winning streaks count more: behind its last level, as many wins bring so much of that.
    const double PartBehindRoad = 0.65;

    const int DaysBeforeReturn = 42;

    /// For pictures, and as many for decorations.
    public const int PlacesAtFair = 2;

    /// Who comes later gets less to do.
    static double GetPartLeft(ContentsEventData row, DateTime utcNow) =>
        Math.Clamp((row.GetEndTicksInUtc() - utcNow.Ticks) / (DaysForAll * TimeSpan.TicksPerDay), 0, 1);

    /// Missions that the tables no longer have at their place begin anew; so do those that are missing.
    public static void MendContentEventQuest(PlayerRecord record, PlayerRecord.SeasonData seasonData, DateTime utcNow)
    {
        if (seasonData.IsReadyToStart() || DataManager.I.GetContentsEventData(seasonData.GetID()) is not { IsFrameDeal: false } row) return;
        var old = seasonData.missionDataList;
        // What was chosen is known by its missions.
        var missions = GetSteps(row).GroupBy(static step => step.ID, static (_, steps) => GetMissions(steps))
            .MaxBy(missions => missions.Count(id => old.Exists(mission => mission.ID == id))) ?? [];
        seasonData.currentSequence = Math.Clamp(seasonData.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        seasonData.missionDataList = [.. missions.Select((id, i) => old.ElementAtOrDefault(i) is { } known && known.ID == id
            ? known : MakeMission(record, utcNow, id))];
    }

    /// One mission for each step of the event. It asks for more from those who play more.
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, ContentsEventData row) =>
        [.. GetMissions(GetSteps(row).ForPaceOf(record, static step => step.paceWinCount,
                GetPartLeft(row, utcNow) * (HasRoadAhead(record) ? 1 : PartBehindRoad)))
            .Select(id => MakeMission(record, utcNow, id))];

    /// For some days more. Who begins a decoration with the last levels plays for most of it without them.
    static bool HasRoadAhead(PlayerRecord record) =>
        !LevelFiles.IsOverAllLevel(record.levelGroupID, record.level + record.GetPace(), record.useReleaseLevel);

    static IEnumerable<ContentsEventSequenceData> GetSteps(ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventSequenceData>(DataManager.Key.ContentsEventSequenceData)
            .Where(step => step.NamedID == row.eventSequenceID);

    static int[] GetMissions(IEnumerable<ContentsEventSequenceData> steps) =>
        [.. steps.OrderBy(static step => step.sequence).Select(static step => step.missionID)];

    /// So does a picture, for more levels.
    public static int ChooseFrames(PlayerRecord record, DateTime utcNow, ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData)
            .Where(frame => frame.NamedID == row.frameDealID)
            .ForPaceOf(record, static frame => frame.paceWinCount, GetPartLeft(row, utcNow)).FirstOrDefault()?.ID ?? 0;

    /// Those that its row names when the tables have no longer what was chosen.
    public static List<ContentsEventFrameDealData> GetFrames(ContentsEventData row, PlayerRecord.SeasonData? seasonData) =>
        DataManager.I.GetContentEventFrameDealData(seasonData?.frameDealID ?? 0) is { Count: > 0 } chosen
            ? chosen : DataManager.I.GetContentEventFrameDealData(row.frameDealID);

    /// A picture that has come back is wrapped again, and brings its presents once more. What was open before is so in the gallery.
    public static bool IsOpen(PlayerRecord record, ContentsEventData row, int order, DateTime utcNow) =>
        record.HasFrameDeal(row.ID, row.contentsType, order) || row.IsOver(utcNow) && record.HasInGallery(row, order);

    /// 0 for what can't be had for coins: everything during its days and shortly before, and what levels were won for.
    public static int GetCoinPrice(PlayerRecord.SeasonData? seasonData, ContentsEventData row, ContentsEventFrameDealData frame, DateTime utcNow) =>
        !IsForSale(row, utcNow) || frame.IsFreeItem && seasonData?.currentObjectiveCount >= frame.winCount
            ? 0 : ConstDataManager.I.Data.galleryPartCoinPrice;

    /// The parts of a decoration that coins finish, one after the other. What was earned comes first, for nothing.
    public static int CountForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        !IsForSale(row, utcNow) || record.GetContentEventData(row.ID)?.HasPrize() is true
            ? 0 : Enumerable.Range(1, row.PartCount).Count(part => !record.HasInGallery(row, part));

    /// The one that lacks the fewest parts, but so many.
    public static ContentsEventData? FindPictureToGive(PlayerRecord record, int parts, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().Where(row => row.IsFrameDeal && row.HasBegun(utcNow)).GroupBy(static row => row.folder)
            .Select(rows => (Row: rows.Last(), Missing: FindForSale(record, rows.Last(), utcNow).Count))
            .Where(picture => picture.Missing >= parts).OrderBy(static picture => picture.Missing).FirstOrDefault().Row;

    /// A present takes the place of none that hangs at the fair.
    public static void GiveParts(PlayerRecord record, int pictureID, int parts, DateTime utcNow)
    {
        if (DataManager.I.GetContentsEventData(pictureID) is not { } row) return;
        var shown = FindAtFair(record, isDecoration: false);
        foreach (var frame in FindForSale(record, row, utcNow).Take(parts)) record.OpenFrame(row, frame.order);
        if (shown.Count == PlacesAtFair) PutUp(record, shown);
    }

    static List<ContentsEventFrameDealData> FindForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow)
    {
        var seasonData = record.GetContentEventData(row.ID);
        return GetFrames(row, seasonData)
            .FindAll(frame => !record.HasInGallery(row, frame.order) && GetCoinPrice(seasonData, row, frame, utcNow) > 0);
    }

    static bool IsForSale(ContentsEventData row, DateTime utcNow) => row.IsOver(utcNow) && FindReturn(row, utcNow) is null;

    /// When it comes back, if that is within so many days: nobody pays for what can soon be won.
    public static ContentsEventData? FindReturn(ContentsEventData row, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().FirstOrDefault(next => next.folder == row.folder
            && !next.HasBegun(utcNow) && next.HasBegun(utcNow.AddDays(DaysBeforeReturn)));

    /// The latest first, each as it was finished or put up last.
    public static List<ContentsEventData> FindAtFair(PlayerRecord record, bool isDecoration) =>
        [.. FindWhole(record, isDecoration).DistinctBy(static row => row.folder).Take(PlacesAtFair)];

    /// In this order.
    public static void PutUp(PlayerRecord record, List<ContentsEventData> shown)
    {
        foreach (var row in Enumerable.Reverse(shown)) record.PutLastInGallery(row);
    }

    /// Of all years.
    public static IEnumerable<ContentsEventData> FindWhole(PlayerRecord record, bool isDecoration) =>
        (record.seasonCollectionDataList ?? []).AsEnumerable().Reverse()
            .Where(kept => DataManager.I.GetContentsEventData(kept.ID) is { } row && row.IsDecoration == isDecoration && IsWhole(record, kept, row))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!);

    /// A decoration that has come back is whole again with its last part.
    static bool IsWhole(PlayerRecord record, SeasonCollectionData kept, ContentsEventData row) => row.IsDecoration
        ? kept.frameOrderList.Contains(row.PartCount)
        : GetFrames(row, record.GetContentEventData(row.ID)).All(frame => record.HasInGallery(row, frame.order));

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
