namespace Fernwick;

/// Rules for the missions of decorations and the parts of pictures. Both are chosen when the player begins an event, and then stay.
public static class SeasonRules
{
    /// Days in which a player who keeps the pace of a row finishes the event.
    const double DaysForAll = 12;

    const int DaysBeforeReturn = 42;

    /// Returns how much of the event is left, from 0 to 1. Players who come later get less to do.
    public static double GetPartLeft(ContentsEventData row, DateTime utcNow) =>
        Math.Clamp((row.GetEndTicksInUtc() - utcNow.Ticks) / (DaysForAll * TimeSpan.TicksPerDay), 0, 1);

    /// Returns which part of the usual missions a player gets. New players get four times as much for the days that are left, because they may have
    /// won in one evening what others win in the four days of a parade.
    static double GetPartOfMissions(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        Math.Min(1, GetPartLeft(row, utcNow) * (Pace.IsNew(record) ? 4 : 1)) * (Pace.HasRoadAhead(record) ? 1 : Pace.PartBehindRoad);

    /// Updates missions after a change of the tables. Missions that are missing, or that are no longer at their place, begin anew.
    public static void MendContentEventQuest(PlayerRecord record, PlayerRecord.SeasonData seasonData, DateTime utcNow)
    {
        if (seasonData.IsReadyToStart() || DataManager.I.GetContentsEventData(seasonData.GetID()) is not { IsFrameDeal: false } row) return;
        var old = seasonData.missionDataList;
        // Find the sequence that was chosen: most of its missions are the same.
        var missions = GetSteps(row).GroupBy(static step => step.ID, static (_, steps) => GetMissions(steps))
            .MaxBy(missions => missions.Count(id => old.Exists(mission => mission.ID == id))) ?? [];
        seasonData.currentSequence = Math.Clamp(seasonData.currentSequence, 1, Math.Max(missions.Length, 1));
        if (old.Select(static mission => mission.ID).SequenceEqual(missions)) return;
        seasonData.missionDataList = [.. missions.Select((id, i) => old.ElementAtOrDefault(i) is { } known && known.ID == id
            ? known : MakeMission(record, utcNow, id))];
    }

    /// Returns one mission for each step of the event. Players who play more get larger ones.
    public static List<PlayerRecord.MissionData> RefreshContentEventQuest(PlayerRecord record, DateTime utcNow, ContentsEventData row) =>
        [.. GetMissions(GetSteps(row).ForPace(Pace.GetUsualPace(record) * GetPartOfMissions(record, row, utcNow), static step => step.paceWinCount))
            .Select(id => MakeMission(record, utcNow, id))];

    static IEnumerable<ContentsEventSequenceData> GetSteps(ContentsEventData row) =>
        DataManager.I.GetDatas<ContentsEventSequenceData>()
            .Where(step => step.NamedID == row.eventSequenceID);

    static int[] GetMissions(IEnumerable<ContentsEventSequenceData> steps) =>
        [.. steps.OrderBy(static step => step.sequence).Select(static step => step.missionID)];

    /// Returns the ID of the parts for this pace. Players who play more need more levels for each.
    public static int ChooseFrames(ContentsEventData row, double pace) =>
        DataManager.I.GetDatas<ContentsEventFrameDealData>()
            .Where(frame => frame.NamedID == row.frameDealID)
            .ForPace(pace, static frame => frame.paceWinCount).FirstOrDefault()?.ID ?? 0;

    /// Returns the parts that were chosen for this run, or those that the event's row names if the tables no longer have them.
    public static List<ContentsEventFrameDealData> GetFrames(ContentsEventData row, PlayerRecord.SeasonData? seasonData) =>
        DataManager.I.GetContentEventFrameDealData(seasonData?.frameDealID ?? 0) is { Count: > 0 } chosen
            ? chosen : DataManager.I.GetContentEventFrameDealData(row.frameDealID);

    /// True if the part is open. During its event, a picture is wrapped again and brings new rewards. At other times, the parts in the gallery count.
    public static bool IsOpen(PlayerRecord record, ContentsEventData row, int order, DateTime utcNow) =>
        record.HasFrameDeal(row.ID, row.contentsType, order) || !row.IsOn(utcNow) && record.HasInGallery(row, order);

    /// Returns the parts of a picture that coins can open, in their order. There are none during the event or shortly before, and never those that
    /// levels were won for.
    public static List<ContentsEventFrameDealData> FindForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        IsForSale(record, row, utcNow) ? FindMissing(record, row) : [];

    /// Returns how many parts coins can finish. 0 while a reward of a decoration is still to be collected.
    public static int CountForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        row.IsFrameDeal ? FindForSale(record, row, utcNow).Count
            : !IsForSale(record, row, utcNow) || record.GetContentEventData(row.ID)?.HasPrize() is true ? 0
            : Enumerable.Range(1, row.PartCount).Count(part => !record.HasInGallery(row, part));

    /// Returns the past picture that lacks the fewest parts, but at least this many.
    public static ContentsEventData? FindPictureToGive(PlayerRecord record, int parts, DateTime utcNow) =>
        FindRestingPictures(record, utcNow).Select(row => (Row: row, Missing: FindMissing(record, row).Count))
            .Where(picture => picture.Missing >= parts).OrderBy(static picture => picture.Missing).FirstOrDefault().Row;

    /// Returns the latest run of each past picture that can't be won now or soon.
    public static IEnumerable<ContentsEventData> FindRestingPictures(PlayerRecord record, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().Where(row => row.IsFrameDeal && row.HasBegun(utcNow)).GroupBy(static row => row.folder)
            .Select(static runs => runs.Last()).Where(row => Rests(record, row, utcNow));

    public static void GiveParts(PlayerRecord record, int pictureID, int parts, DateTime utcNow)
    {
        if (DataManager.I.GetContentsEventData(pictureID) is not { } row) return;
        foreach (var frame in FindMissing(record, row).Take(parts)) record.OpenFrame(row, frame.order);
    }

    /// Returns how many parts of a picture are in the gallery.
    public static int CountParts(PlayerRecord record, ContentsEventData row) =>
        GetFrames(row, record.GetContentEventData(row.ID)).Count(frame => record.HasInGallery(row, frame.order));

    /// Returns the parts that are missing in the gallery. Leaves out those that levels were won for, which the player can unwrap for free.
    static List<ContentsEventFrameDealData> FindMissing(PlayerRecord record, ContentsEventData row)
    {
        var seasonData = record.GetContentEventData(row.ID);
        return GetFrames(row, seasonData).FindAll(frame => !record.HasInGallery(row, frame.order) && !IsEarned(seasonData, frame));
    }

    static bool IsEarned(PlayerRecord.SeasonData? seasonData, ContentsEventFrameDealData frame) =>
        frame.IsFreeItem && seasonData?.currentObjectiveCount >= frame.winCount;

    /// Returns the IDs of rewards that are earned but not collected, in any event, and of those in the encore.
    public static List<int> FindWaitingPrizes(PlayerRecord record, DateTime utcNow) =>
        [.. (record.seasonDataList ?? []).SelectMany(seasonData => DataManager.I.GetContentsEventData(seasonData.GetID()) is { IsFrameDeal: true } row
            ? GetFrames(row, seasonData).Where(frame => IsEarned(seasonData, frame) && !IsOpen(record, row, frame.order, utcNow))
                .Select(static frame => frame.rewardID)
            : seasonData.missionDataList.Where(static mission => !mission.isRewarded && mission.IsAchieved())
                .Select(static mission => mission.GetRow()?.rewardID ?? 0)),
            .. EncoreRules.FindWrapped(record.encore).Select(static frame => frame.rewardID)];

    /// True if coins can finish an event that is over.
    static bool IsForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        Rests(record, row, utcNow) && row.IsOver(utcNow)
            && (DataManager.I.GetContentsEventData(row.afterID) is not { } before || IsFinished(record, before));

    /// True if the event can't be won now or soon.
    static bool Rests(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        !row.IsOn(utcNow) && FindReturn(row, utcNow) is null && !EncoreRules.IsOut(record, row, utcNow);

    /// True if the player has won and collected everything in the event's present run.
    public static bool IsDone(PlayerRecord record, ContentsEventData row, DateTime utcNow) => record.GetContentEventData(row.ID) is { } seasonData
        && (row.IsFrameDeal ? GetFrames(row, seasonData).TrueForAll(frame => IsOpen(record, row, frame.order, utcNow))
            : seasonData.IsCompletedState());

    /// Returns the event's next run if it begins soon. Its parts are not for sale then, because the player can win them.
    public static ContentsEventData? FindReturn(ContentsEventData row, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().FirstOrDefault(next => next.folder == row.folder
            && !next.HasBegun(utcNow) && next.HasBegun(utcNow.AddDays(DaysBeforeReturn)));

    /// Returns what is shown at each place, or null for a free one. Finished things without a place take a free one. Each small thing has a place of
    /// its own. Decorations rest in the gallery after their season, unless the player has put them up.
    public static ContentsEventData?[] FindAtFair(PlayerRecord record, KeepsakeKind kind)
    {
        if (kind == KeepsakeKind.Small)
            return [.. DataManager.I.GetAllContentEventDatas().Where(static row => row.IsSmall)
                .Select(row => IsFinished(record, row) && record.GetPlaceAtFair(row) >= 0 ? row : null)];
        var places = new ContentsEventData?[kind == KeepsakeKind.Picture ? 4 : 3];
        var whole = FindWhole(record, kind).DistinctBy(static row => row.folder)
            .Where(row => record.IsChosenForFair(row) || IsInSeason(row, GameTimeManager.UtcNow)).ToLookup(record.GetPlaceAtFair);
        for (var i = 0; i < places.Length; i++) places[i] = whole[i + 1].FirstOrDefault();
        foreach (var row in whole[0])
            if (Array.IndexOf(places, null) is >= 0 and var free) places[free] = row;
        return places;
    }

    /// False for a decoration once one of another season has begun.
    static bool IsInSeason(ContentsEventData row, DateTime utcNow) => row.Kind != KeepsakeKind.Decoration
        || DataManager.I.GetAllContentEventDatas().Where(other => other.Kind == KeepsakeKind.Decoration && other.HasBegun(utcNow))
            .MaxBy(static other => other.GetStartTicksInUtc()) is not { } latest || latest.seasonType == row.seasonType;

    /// Notes the places of all that the fair shows now, before something changes. So it stays there until the player chooses anew.
    public static void KeepPlaces(PlayerRecord record)
    {
        foreach (var kind in Enum.GetValues<KeepsakeKind>())
            foreach (var (place, row) in FindAtFair(record, kind).Index())
                if (row is not null) record.SetPlaceAtFair(row, place + 1);
    }

    /// Puts something up in place of another, or at a free place if `insteadOfID` is 0.
    public static void PutUp(PlayerRecord record, ContentsEventData row, int insteadOfID, bool isChosen = false)
    {
        KeepPlaces(record);
        var shown = FindAtFair(record, row.Kind);
        var place = Array.FindIndex(shown, old => (old?.ID ?? 0) == insteadOfID);
        if (place < 0) return;
        if (shown[place] is { } old) record.SetPlaceAtFair(old, -1);
        record.SetPlaceAtFair(row, place + 1, isChosen);
    }

    /// Removes something from the fair. Its place stays free for the next new thing, so all others without a place stay in the gallery.
    public static void PutAway(PlayerRecord record, ContentsEventData row)
    {
        KeepPlaces(record);
        record.SetPlaceAtFair(row, -1);
        foreach (var other in FindWhole(record, row.Kind))
            if (record.GetPlaceAtFair(other) == 0) record.SetPlaceAtFair(other, -1);
    }

    /// Puts up something that is just finished: at a free place, or in place of what has been there longest. Things with a golden frame go last, and
    /// those that the player has put up never go. If there are only such, the new one stays in the gallery. A decoration that coins finish after its
    /// season counts as put up by the player.
    public static void PutUpFinished(PlayerRecord record, ContentsEventData row)
    {
        var shown = FindAtFair(record, row.Kind);
        if (shown.Any(row.IsSameAs)) return;
        var leaving = Array.FindAll(shown, old => old is null || !record.IsChosenForFair(old));
        if (leaving.Length == 0) record.SetPlaceAtFair(row, -1);
        else PutUp(record, row, leaving.MinBy(old => old is null ? (false, -1) : (record.HasGoldenFrame(old), record.GetTurnAtFair(old)))?.ID ?? 0,
            isChosen: !IsInSeason(row, GameTimeManager.UtcNow));
    }

    /// True if the thing is whole. A decoration must be made anew in each year.
    public static bool IsFinished(PlayerRecord record, ContentsEventData row) =>
        FindWhole(record, row.Kind).Any(old => row.IsDecoration ? old == row : old.IsSameAs(row));

    public static bool CanHaveGoldenFrame(PlayerRecord record, ContentsEventData row) =>
        row.IsFrameDeal && !record.HasGoldenFrame(row) && IsFinished(record, row);

    /// Returns the price of the next golden frame, which is the same for all pictures.
    public static int GetGoldenFramePrice(PlayerRecord record)
    {
        var prices = ConstDataManager.I.Data.goldenFrameCoinPrices;
        return prices[Math.Min(record.CountGoldenFrames(), prices.Length - 1)];
    }

    /// Returns all finished things of a kind, the latest first. The same one may be there from several years.
    public static IEnumerable<ContentsEventData> FindWhole(PlayerRecord record, KeepsakeKind kind) =>
        (record.seasonCollectionDataList ?? []).AsEnumerable().Reverse()
            .Where(kept => DataManager.I.GetContentsEventData(kept.ID) is { } row && row.Kind == kind && IsWhole(record, kept, row))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!);

    /// A decoration is whole with its last part, since parts come one after the other.
    static bool IsWhole(PlayerRecord record, SeasonCollectionData kept, ContentsEventData row) => row.IsDecoration
        ? kept.frameOrderList.Contains(row.PartCount)
        : GetFrames(row, record.GetContentEventData(row.ID)).All(frame => record.HasInGallery(row, frame.order));

    static PlayerRecord.MissionData MakeMission(PlayerRecord record, DateTime utcNow, int id) =>
        new() { UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks };
}
