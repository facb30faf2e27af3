namespace Fernwick;

/// Whoever is done with the season before its days are over goes on with a picture of the gallery, part by part, as with the season's own. It waits
/// where it is when the next event begins, and goes on after that.
public static class EncoreRules
{
    /// It has no last day, so it asks for more levels than the season's own: one in some twelve days leaves the gallery something to sell.
    const double Length = 1.5;

    /// The one that is out now, or comes out next. None while the season has something to do.
    public static ContentsEventData? Find(PlayerRecord record, DateTime utcNow) => !IsTime(record, utcNow) ? null
        : FindWrapped(record.encore).Count > 0 ? DataManager.I.GetContentsEventData(record.encore!.ID)
        : SeasonRules.FindPictureToGive(record, 1, utcNow) ?? FindWhole(record, utcNow);

    public static bool IsTime(PlayerRecord record, DateTime utcNow) => record.IsOpenContents(ContentsOpenType.SeasonPackage)
        && Array.TrueForAll(DataManager.I.GetAllContentEventDatas(), row => !row.IsOn(utcNow) || SeasonRules.IsDone(record, row, utcNow));

    /// As long as it is out, levels bring its parts, and nothing else does.
    public static bool IsOut(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        record.encore?.ID == row.ID && FindWrapped(record.encore).Count > 0 && IsTime(record, utcNow);

    /// Only what is missing is wrapped, and what that took needs no levels any more. Whoever has all pictures unwraps one of them once more.
    public static void Begin(PlayerRecord record, ContentsEventData row, DateTime utcNow)
    {
        var waiting = SeasonRules.FindWaitingPrizes(record, utcNow);
        var encore = record.encore = new()
        {
            ID = row.ID, contentsOpenType = row.contentsType, state = ContentEventState.InProgress, startTicks = utcNow.Ticks,
            frameDealID = SeasonRules.ChooseFrames(row, Pace.GetUsualPace(record) * Length),
        };
        var frames = SeasonRules.GetFrames(row, encore);
        var open = frames.FindAll(frame => record.HasInGallery(row, frame.order));
        if (open.Count < frames.Count)
        {
            encore.frameOrderList = open.ConvertAll(static frame => frame.order);
            encore.currentObjectiveCount = open.Select(static frame => frame.winCount).DefaultIfEmpty().Max();
        }
        record.LayOutPrizes(FindWrapped(encore).Select(static frame => frame.rewardID).Except(waiting));
    }

    public static List<ContentsEventFrameDealData> FindWrapped(PlayerRecord.SeasonData? encore) =>
        DataManager.I.GetContentsEventData(encore?.ID ?? 0) is { } row
            ? SeasonRules.GetFrames(row, encore).FindAll(frame => !encore!.frameOrderList.Contains(frame.order)) : [];

    /// They take turns.
    static ContentsEventData? FindWhole(PlayerRecord record, DateTime utcNow)
    {
        var all = SeasonRules.FindRestingPictures(record, utcNow).OrderBy(static row => row.ID % 100).ToList();
        return all.Find(row => row.ID % 100 > record.encore?.ID % 100) ?? all.FirstOrDefault();
    }
}
