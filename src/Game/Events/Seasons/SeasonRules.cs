namespace Fernwick;

/// The missions of an event, or the parts of its picture. They are chosen when it begins for the player, and stay.
public static class SeasonRules
{
    /// Who keeps to the pace of a row needs no more days for it.
    const double DaysForAll = 12;

    const int DaysBeforeReturn = 42;

    /// Who comes later gets less to do.
    public static double GetPartLeft(ContentsEventData row, DateTime utcNow) =>
        Math.Clamp((row.GetEndTicksInUtc() - utcNow.Ticks) / (DaysForAll * TimeSpan.TicksPerDay), 0, 1);

    /// Newcomers may have won in one evening what others win in the four days of a parade: each day that is left holds as much for them.
    static double GetPartOfMissions(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        Math.Min(1, GetPartLeft(row, utcNow) * (Pace.IsNew(record) ? 4 : 1)) * (Pace.HasRoadAhead(record) ? 1 : Pace.PartBehindRoad);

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
        [.. GetMissions(GetSteps(row).ForPace(Pace.GetUsualPace(record) * GetPartOfMissions(record, row, utcNow), static step => step.paceWinCount))
            .Select(id => MakeMission(record, utcNow, id))];

    static IEnumerable<ContentsEventSequenceData> GetSteps(ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventSequenceData>(DataManager.Key.ContentsEventSequenceData)
            .Where(step => step.NamedID == row.eventSequenceID);

    static int[] GetMissions(IEnumerable<ContentsEventSequenceData> steps) =>
        [.. steps.OrderBy(static step => step.sequence).Select(static step => step.missionID)];

    /// So does a picture, for more levels.
    public static int ChooseFrames(ContentsEventData row, double pace) =>
        DataManager.I.GetDatas<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData)
            .Where(frame => frame.NamedID == row.frameDealID)
            .ForPace(pace, static frame => frame.paceWinCount).FirstOrDefault()?.ID ?? 0;

    /// Those that its row names when the tables have no longer what was chosen.
    public static List<ContentsEventFrameDealData> GetFrames(ContentsEventData row, PlayerRecord.SeasonData? seasonData) =>
        DataManager.I.GetContentEventFrameDealData(seasonData?.frameDealID ?? 0) is { Count: > 0 } chosen
            ? chosen : DataManager.I.GetContentEventFrameDealData(row.frameDealID);

    /// In its days a picture is wrapped again, and brings its presents once more. What was open before is so in the gallery.
    public static bool IsOpen(PlayerRecord record, ContentsEventData row, int order, DateTime utcNow) =>
        record.HasFrameDeal(row.ID, row.contentsType, order) || !row.IsOn(utcNow) && record.HasInGallery(row, order);

    /// The parts of a picture that coins open, one after the other, as its days would: nothing during these and shortly before, nor what levels
    /// were won for.
    public static List<ContentsEventFrameDealData> FindForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        IsForSale(record, row, utcNow) ? FindMissing(record, row) : [];

    /// Parts that coins finish. What was earned comes first, for nothing.
    public static int CountForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        row.IsFrameDeal ? FindForSale(record, row, utcNow).Count
            : !IsForSale(record, row, utcNow) || record.GetContentEventData(row.ID)?.HasPrize() is true ? 0
            : Enumerable.Range(1, row.PartCount).Count(part => !record.HasInGallery(row, part));

    /// The one that lacks the fewest parts, but so many. When all that are over are whole, one that is still far ahead.
    public static ContentsEventData? FindPictureToGive(PlayerRecord record, int parts, DateTime utcNow) =>
        FindPicturesToGive(record, parts, utcNow).FirstOrDefault();

    /// The picture that is all that has to be whole before coins finish this one, too.
    public static ContentsEventData? FindPictureBefore(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        FindPicturesToGive(record, 1, utcNow).Take(2).ToArray() is [var first, var second] && second == row ? first : null;

    static IEnumerable<ContentsEventData> FindPicturesToGive(PlayerRecord record, int parts, DateTime utcNow) =>
        FindRestingPictures(record, utcNow).Select(row => (Row: row, Missing: FindMissing(record, row).Count))
            .Where(picture => picture.Missing >= parts)
            .OrderBy(picture => !picture.Row.HasBegun(utcNow)).ThenBy(static picture => picture.Missing).Select(static picture => picture.Row);

    /// Each once, as it was shown last, or will be.
    public static IEnumerable<ContentsEventData> FindRestingPictures(PlayerRecord record, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().Where(static row => row.IsFrameDeal).GroupBy(static row => row.folder)
            .Select(rows => rows.LastOrDefault(row => row.HasBegun(utcNow)) ?? rows.First())
            .Where(row => Rests(record, row, utcNow));

    public static void GiveParts(PlayerRecord record, int pictureID, int parts, DateTime utcNow)
    {
        if (DataManager.I.GetContentsEventData(pictureID) is not { } row) return;
        foreach (var frame in FindMissing(record, row).Take(parts)) record.OpenFrame(row, frame.order);
    }

    /// Of a picture, those in the gallery.
    public static int CountParts(PlayerRecord record, ContentsEventData row) =>
        GetFrames(row, record.GetContentEventData(row.ID)).Count(frame => record.HasInGallery(row, frame.order));

    /// What levels were won for waits for the player.
    static List<ContentsEventFrameDealData> FindMissing(PlayerRecord record, ContentsEventData row)
    {
        var seasonData = record.GetContentEventData(row.ID);
        return GetFrames(row, seasonData).FindAll(frame => !record.HasInGallery(row, frame.order) && !IsEarned(seasonData, frame));
    }

    static bool IsEarned(PlayerRecord.SeasonData? seasonData, ContentsEventFrameDealData frame) =>
        frame.IsFreeItem && seasonData?.currentObjectiveCount >= frame.winCount;

    /// Earned in any event, and not taken yet; also what the picture that is out of the gallery still holds.
    public static List<int> FindWaitingPrizes(PlayerRecord record, DateTime utcNow) =>
        [.. (record.seasonDataList ?? []).SelectMany(seasonData => DataManager.I.GetContentsEventData(seasonData.GetID()) is { IsFrameDeal: true } row
            ? GetFrames(row, seasonData).Where(frame => IsEarned(seasonData, frame) && !IsOpen(record, row, frame.order, utcNow))
                .Select(static frame => frame.rewardID)
            : seasonData.missionDataList.Where(static mission => !mission.isRewarded && mission.IsAchieved())
                .Select(static mission => mission.GetRow()?.rewardID ?? 0)),
            .. EncoreRules.FindWrapped(record.encore).Select(static frame => frame.rewardID)];

    /// What is over; once all such pictures are whole, also the one that a present would bring a part of.
    static bool IsForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        Rests(record, row, utcNow) && (row.IsOver(utcNow) || row.IsFrameDeal && FindPictureToGive(record, 1, utcNow) == row)
            && (DataManager.I.GetContentsEventData(row.afterID) is not { } before || IsFinished(record, before));

    /// Neither now nor soon can it be won.
    static bool Rests(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        !row.IsOn(utcNow) && FindReturn(row, utcNow) is null && !EncoreRules.IsOut(record, row, utcNow);

    /// In its days, all that it has was won and taken.
    public static bool IsDone(PlayerRecord record, ContentsEventData row, DateTime utcNow) => record.GetContentEventData(row.ID) is { } seasonData
        && (row.IsFrameDeal ? GetFrames(row, seasonData).TrueForAll(frame => IsOpen(record, row, frame.order, utcNow))
            : seasonData.IsCompletedState());

    /// When it comes back, if that is within so many days: nobody pays for what can soon be won.
    public static ContentsEventData? FindReturn(ContentsEventData row, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().FirstOrDefault(next => next.folder == row.folder
            && !next.HasBegun(utcNow) && next.HasBegun(utcNow.AddDays(DaysBeforeReturn)));

    /// In their places. What is whole and has none takes one that is free. Each small thing has its own.
    public static ContentsEventData?[] FindAtFair(PlayerRecord record, KeepsakeKind kind)
    {
        if (kind == KeepsakeKind.Small)
            return [.. DataManager.I.GetAllContentEventDatas().Where(static row => row.IsSmall)
                .Select(row => IsFinished(record, row) && record.GetPlaceAtFair(row) >= 0 ? row : null)];
        var places = new ContentsEventData?[kind == KeepsakeKind.Picture ? 4 : 3];
        var whole = FindWhole(record, kind).DistinctBy(static row => row.folder).ToLookup(record.GetPlaceAtFair);
        for (var i = 0; i < places.Length; i++) places[i] = whole[i + 1].FirstOrDefault();
        foreach (var row in whole[0])
            if (Array.IndexOf(places, null) is >= 0 and var free) places[free] = row;
        return places;
    }

    /// Before anything changes: what the fair shows stays until the player chooses anew.
    public static void KeepPlaces(PlayerRecord record)
    {
        foreach (var kind in Enum.GetValues<KeepsakeKind>())
            foreach (var (place, row) in FindAtFair(record, kind).Index())
                if (row is not null) record.SetPlaceAtFair(row, place + 1);
    }

    /// In place of another, or where there is room.
    public static void PutUp(PlayerRecord record, ContentsEventData row, int insteadOfID, bool isChosen = false)
    {
        KeepPlaces(record);
        var shown = FindAtFair(record, row.Kind);
        var place = Array.FindIndex(shown, old => (old?.ID ?? 0) == insteadOfID);
        if (place < 0) return;
        if (shown[place] is { } old) record.SetPlaceAtFair(old, -1);
        record.SetPlaceAtFair(row, place + 1, isChosen);
    }

    /// Its place stays free for what comes next: nothing else from the gallery takes it.
    public static void PutAway(PlayerRecord record, ContentsEventData row)
    {
        KeepPlaces(record);
        record.SetPlaceAtFair(row, -1);
        foreach (var other in FindWhole(record, row.Kind))
            if (record.GetPlaceAtFair(other) == 0) record.SetPlaceAtFair(other, -1);
    }

    /// At once: where there is room, or in place of what has been there longest. What has a golden frame goes last, and what the player has put up
    /// never: if that is all, the new one waits in the gallery.
    public static void PutUpFinished(PlayerRecord record, ContentsEventData row)
    {
        var shown = FindAtFair(record, row.Kind);
        if (shown.Any(row.IsSameAs)) return;
        var leaving = Array.FindAll(shown, old => old is null || !record.IsChosenForFair(old));
        if (leaving.Length == 0) record.SetPlaceAtFair(row, -1);
        else PutUp(record, row, leaving.MinBy(old => old is null ? (false, -1) : (record.HasGoldenFrame(old), record.GetTurnAtFair(old)))?.ID ?? 0);
    }

    /// A decoration that has come back is made anew.
    public static bool IsFinished(PlayerRecord record, ContentsEventData row) =>
        FindWhole(record, row.Kind).Any(old => row.IsDecoration ? old == row : old.IsSameAs(row));

    /// Each finished picture, once.
    public static bool CanHaveGoldenFrame(PlayerRecord record, ContentsEventData row) =>
        row.IsFrameDeal && !record.HasGoldenFrame(row) && IsFinished(record, row);

    /// Of the next one, whichever picture it is for.
    public static int GetGoldenFramePrice(PlayerRecord record)
    {
        var prices = ConstDataManager.I.Data.goldenFrameCoinPrices;
        return prices[Math.Min(record.CountGoldenFrames(), prices.Length - 1)];
    }

    /// Of all years.
    public static IEnumerable<ContentsEventData> FindWhole(PlayerRecord record, KeepsakeKind kind) =>
        (record.seasonCollectionDataList ?? []).AsEnumerable().Reverse()
            .Where(kept => DataManager.I.GetContentsEventData(kept.ID) is { } row && row.Kind == kind && IsWhole(record, kept, row))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!);

    /// A decoration that has come back is whole again with its last part.
    static bool IsWhole(PlayerRecord record, SeasonCollectionData kept, ContentsEventData row) => row.IsDecoration
        ? kept.frameOrderList.Contains(row.PartCount)
        : GetFrames(row, record.GetContentEventData(row.ID)).All(frame => record.HasInGallery(row, frame.order));

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
