namespace Fernwick;

using Key = DataManager.Key;

public static class SeasonLookups
{
    /// <summary>Returns null if the event isn't in use.</summary>
    public static ContentsEventData? GetContentsEventData(this DataManager dataManager, int id) =>
        dataManager.GetData<ContentsEventData>(id) is { use: true } row ? row : null;

    public static ContentsEventData[] GetAllContentEventDatas(this DataManager dataManager) =>
        Array.FindAll(dataManager.GetDatas<ContentsEventData>(), static row => row.use);

    /// <summary>Returns the event that begins next, or null if the calendar ends before.</summary>
    public static ContentsEventData? FindNextContentsEventData(this DataManager dataManager, DateTime utcNow) =>
        dataManager.GetAllContentEventDatas().Where(row => row.GetStartTicksInUtc() > utcNow.Ticks)
            .MinBy(static row => row.GetStartTicksInUtc());

    /// <summary>Returns what the player unlocks first: this content, or a running event of the season.</summary>
    public static (string NameID, Picture Icon, int Level) FindComing(this PlayerView player, ContentsOpenData? contents)
    {
        var coming = contents is null ? default : (contents.nameID, Picture.Get(contents.icon), contents.openLevel);
        foreach (var season in DataManager.I.GetAllContentEventDatas().Where(static season => season.IsInTime(GameTimeManager.Now)))
        {
            var level = DataManager.I.GetContentsOpenLevel(season.contentsType);
            if (!player.IsOpenContents(season.contentsType) && (coming.Item3 == 0 || level < coming.Item3))
                coming = (season.mainPopupTitleStrID, season.Icon, level);
        }
        return coming;
    }

    /// <summary>Returns the event with this picture. If it comes in several years, that is the run that the player began last.</summary>
    public static ContentsEventData? FindContentsEventDataByFrameDealID(this DataManager dataManager, int pictureID, PlayerRecord record)
    {
        var rows = dataManager.FindDataList<ContentsEventData>(Key.ContentsEventData, row => row.frameDealID == pictureID);
        return rows.FindLast(row => record.GetContentEventData(row.ID) is not null) ?? rows.FirstOrDefault();
    }

    public static ContentsEventSequenceData? GetContentEventSequenceData(this DataManager dataManager, int sequenceID, int sequence) =>
        dataManager.GetData<ContentsEventSequenceData>(ContentsEventSequenceData.MakeID(sequenceID, sequence));

    public static List<ContentsEventSequenceData> GetContentEventSequenceDataList(this DataManager dataManager, int sequenceID) =>
        dataManager.FindDataList<ContentsEventSequenceData>(Key.ContentsEventSequenceData, row => row.ID == sequenceID);

    /// <summary>Returns int.MaxValue if the event has no sequence.</summary>
    public static int GetFirstSequenceNumber(this DataManager dataManager, int sequenceID) =>
        dataManager.GetContentEventSequenceDataList(sequenceID).Select(static row => row.sequence).DefaultIfEmpty(int.MaxValue).Min();

    public static List<ContentsEventFrameDealData> GetContentEventFrameDealData(this DataManager dataManager, int dealID) =>
        dataManager.FindDataList<ContentsEventFrameDealData>(Key.ContentsEventFrameDealData, row => row.ID == dealID);
}
