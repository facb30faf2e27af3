namespace Fernwick;

using Key = DataManager.Key;

public static class SeasonLookups
{
    /// None for one that isn't in use.
    public static ContentsEventData? GetContentsEventData(this DataManager dataManager, int id) =>
        dataManager.GetData<ContentsEventData>(Key.ContentsEventData, id) is { use: true } row ? row : null;

    public static ContentsEventData[] GetAllContentEventDatas(this DataManager dataManager) =>
        Array.FindAll(dataManager.GetDatas<ContentsEventData>(Key.ContentsEventData), static row => row.use);

    /// The one that begins next; none if the calendar ends before.
    public static ContentsEventData? FindNextContentsEventData(this DataManager dataManager, DateTime utcNow) =>
        dataManager.GetAllContentEventDatas().Where(row => row.GetStartTicksInUtc() > utcNow.Ticks)
            .MinBy(static row => row.GetStartTicksInUtc());

    /// Years share their frames: it is the event that the player began last.
    public static ContentsEventData? FindContentsEventDataByFrameDealID(this DataManager dataManager, int pictureID, PlayerRecord record)
    {
        var rows = dataManager.FindDataList<ContentsEventData>(Key.ContentsEventData, row => row.frameDealID == pictureID);
        return rows.FindLast(row => record.GetContentEventData(row.ID) is not null) ?? rows.FirstOrDefault();
    }

    public static ContentsEventSequenceData? GetContentEventSequenceData(this DataManager dataManager, int sequenceID, int sequence) =>
        dataManager.GetData<ContentsEventSequenceData>(Key.ContentsEventSequenceData, ContentsEventSequenceData.MakeID(sequenceID, sequence));

    public static List<ContentsEventSequenceData> GetContentEventSequenceDataList(this DataManager dataManager, int sequenceID) =>
        dataManager.FindDataList<ContentsEventSequenceData>(Key.ContentsEventSequenceData, row => row.ID == sequenceID);

    /// The highest number there is when the event has no sequence.
    public static int GetFirstSequenceNumber(this DataManager dataManager, int sequenceID) =>
        dataManager.GetContentEventSequenceDataList(sequenceID).Select(static row => row.sequence).DefaultIfEmpty(int.MaxValue).Min();

    public static List<ContentsEventFrameDealData> GetContentEventFrameDealData(this DataManager dataManager, int dealID) =>
        dataManager.FindDataList<ContentsEventFrameDealData>(Key.ContentsEventFrameDealData, row => row.ID == dealID);
}
