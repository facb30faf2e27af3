namespace Fernwick;

/// <summary>An encore is a picture of the gallery for players who have finished the season's events before their last day. They unwrap it part by
/// part, like the season's own. It pauses when the next event begins, and goes on after that.</summary>
public static class EncoreRules
{
    /// <summary>Number of levels that an encore takes, divided by that of a picture of the season. An encore has no last day, so it can take longer.
    /// If it were shorter, players would soon have all pictures, and the gallery would have none to sell.</summary>
    const double Length = 1.5;

    /// <summary>Returns the picture that is the encore now, or becomes it next. Null while a running event of the season is unfinished.</summary>
    public static ContentsEventData? Find(PlayerRecord record, DateTime utcNow) => !IsTime(record, utcNow) ? null
        : FindWrapped(record.encore).Count > 0 ? DataManager.I.GetContentsEventData(record.encore!.ID)
        : SeasonSales.FindPictureToGive(record, 1, utcNow) ?? FindWhole(record, utcNow);

    public static bool IsTime(PlayerRecord record, DateTime utcNow) => record.IsOpenContents(ContentsOpenType.SeasonPackage)
        && Array.TrueForAll(DataManager.I.GetAllContentEventDatas(), row => !row.IsOn(utcNow) || SeasonRules.IsDone(record, row, utcNow));

    /// <summary>True while this picture is the encore and has wrapped parts. Only levels open these, and neither coins nor presents do.</summary>
    public static bool IsUnderWay(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        record.encore?.ID == row.ID && FindWrapped(record.encore).Count > 0 && IsTime(record, utcNow);

    /// <summary>Wraps only the missing parts. The levels for all others count as won.
    /// If the player has all parts, the whole picture is wrapped again.</summary>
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

    /// <summary>Returns one of the pictures that the player has completely. They take turns.</summary>
    static ContentsEventData? FindWhole(PlayerRecord record, DateTime utcNow)
    {
        var all = SeasonSales.FindRestingPictures(record, utcNow).OrderBy(static row => row.ID % 100).ToList();
        return all.Find(row => row.ID % 100 > record.encore?.ID % 100) ?? all.FirstOrDefault();
    }
}
