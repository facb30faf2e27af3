namespace Fernwick;

/// <summary>Rules for the missing parts of events that are over, which players buy for coins or get as rewards,
/// and for the price of golden frames.</summary>
public static class SeasonSales
{
    /// <summary>Number of days before the next run of an event in which the event's parts are not for sale.</summary>
    const int DaysBeforeReturn = 42;

    /// <summary>Returns the parts of a picture that coins can open, in their order. There are none during the event or shortly before, and never
    /// those that levels were won for.</summary>
    public static List<ContentsEventFrameDealData> FindForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        IsForSale(record, row, utcNow) ? FindMissing(record, row) : [];

    /// <summary>Returns how many missing parts the player can buy for coins. 0 while a reward of a decoration is still to be collected.</summary>
    public static int CountForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        row.IsFrameDeal ? FindForSale(record, row, utcNow).Count
            : !IsForSale(record, row, utcNow) || record.GetContentEventData(row.ID)?.HasPrize() is true ? 0
            : Enumerable.Range(1, row.PartCount).Count(part => !record.HasInGallery(row, part));

    /// <summary>Returns the past picture that lacks the fewest parts, but at least this many.</summary>
    public static ContentsEventData? FindPictureToGive(PlayerRecord record, int parts, DateTime utcNow) =>
        FindRestingPictures(record, utcNow).Select(row => (Row: row, Missing: FindMissing(record, row).Count))
            .Where(picture => picture.Missing >= parts).OrderBy(static picture => picture.Missing).FirstOrDefault().Row;

    /// <summary>Returns the latest run of each past picture that can't be won now or soon.</summary>
    public static IEnumerable<ContentsEventData> FindRestingPictures(PlayerRecord record, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().Where(row => row.IsFrameDeal && row.HasBegun(utcNow)).GroupBy(static row => row.folder)
            .Select(static runs => runs.Last()).Where(row => IsResting(record, row, utcNow));

    public static void GiveParts(PlayerRecord record, int pictureID, int parts, DateTime utcNow)
    {
        if (DataManager.I.GetContentsEventData(pictureID) is not { } row) return;
        foreach (var frame in FindMissing(record, row).Take(parts)) record.OpenFrame(row, frame.order);
    }

    /// <summary>Returns the parts that are missing in the gallery. Leaves out those that levels were won for,
    /// which the player can unwrap for free.</summary>
    static List<ContentsEventFrameDealData> FindMissing(PlayerRecord record, ContentsEventData row)
    {
        var seasonData = record.GetContentEventData(row.ID);
        return SeasonRules.GetFrames(row, seasonData)
            .FindAll(frame => !record.HasInGallery(row, frame.order) && !SeasonRules.IsEarned(seasonData, frame));
    }

    /// <summary>True if coins can finish an event that is over.</summary>
    static bool IsForSale(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        IsResting(record, row, utcNow) && row.IsOver(utcNow)
            && (DataManager.I.GetContentsEventData(row.afterID) is not { } before || SeasonRules.IsFinished(record, before));

    /// <summary>True if the event can't be won now or soon.</summary>
    static bool IsResting(PlayerRecord record, ContentsEventData row, DateTime utcNow) =>
        !row.IsOn(utcNow) && FindReturn(row, utcNow) is null && !EncoreRules.IsUnderWay(record, row, utcNow);

    /// <summary>Returns the event's next run if it begins soon. Its parts are not for sale then, because the player can win them.</summary>
    public static ContentsEventData? FindReturn(ContentsEventData row, DateTime utcNow) =>
        DataManager.I.GetAllContentEventDatas().FirstOrDefault(next => next.folder == row.folder
            && !next.HasBegun(utcNow) && next.HasBegun(utcNow.AddDays(DaysBeforeReturn)));

    public static bool CanHaveGoldenFrame(PlayerRecord record, ContentsEventData row) =>
        row.IsFrameDeal && !record.HasGoldenFrame(row) && SeasonRules.IsFinished(record, row);

    /// <summary>Returns the price of the next golden frame, which is the same for all pictures.</summary>
    public static int GetGoldenFramePrice(PlayerRecord record)
    {
        var prices = ConstDataManager.I.Data.goldenFrameCoinPrices;
        return prices[Math.Min(record.CountGoldenFrames(), prices.Length - 1)];
    }
}
