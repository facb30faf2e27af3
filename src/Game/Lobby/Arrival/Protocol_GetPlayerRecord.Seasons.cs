namespace Fernwick;

/// Events of past seasons: their frames are kept, they themselves are not. A fault in them keeps nobody from playing.
public sealed partial class Protocol_GetPlayerRecord
{
    /// Older records know what the player has collected in a season from its event only.
    static void CheckMigrateSeasonCollection(PlayerRecord record) => Try(nameof(CheckMigrateSeasonCollection), () =>
    {
        foreach (var collection in record.seasonCollectionDataList ?? [])
        {
            if (collection.frameDealID != 0) continue;
            if (FindSeason(collection.ID) is { } season) (collection.frameDealID, collection.seasonType) = season;
            if (record.GetContentEventData(collection.ID)?.frameDealOrderList is { } orders) collection.frameDealOrderList = [.. orders];
        }
        foreach (var contentEvent in record.contentEventDataList ?? [])
        {
            var id = contentEvent.GetID();
            if (id == 0 || record.GetSeasonCollectionData(id) is not null || DataManager.I.GetContentsEventData(id) is { IsFrameDeal: false })
                continue;
            if (FindSeason(id) is not var (frameDealID, seasonType)) continue;
            record.CreateSeasonCollectionData(id, contentEvent.contentsOpenType, seasonType,
                frameDealID).frameDealOrderList = [.. contentEvent.frameDealOrderList ?? []];
        }
    });

    /// The first seasons have no rows any more.
    static (int frameDealID, SeasonType seasonType)? FindSeason(int contentsEventID) =>
        DataManager.I.GetContentsEventData(contentsEventID) is { } row ? (row.frameDealID, row.seasonType) : contentsEventID switch
    {
        1 => (1, SeasonType.Halloween),
        4 => (2, SeasonType.Christmas),
        7 => (3, SeasonType.Spring),
        10 => (4, SeasonType.Summer),
        _ => null,
    };

    /// They go with their rows, not by a date that may be wrong: what was claimed stays claimed.
    static void CheckContentsEvent(PlayerRecord record, DateTime now) => Try(nameof(CheckContentsEvent), () =>
    {
        record.contentEventDataList?.RemoveAll(static contentEvent => DataManager.I.GetContentsEventData(contentEvent.GetID()) is null);
        foreach (var contentEvent in record.contentEventDataList ?? []) QuestRules.MendContentEventQuest(record, contentEvent, now);
    });

    static void Try(string name, Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error("Protocol", $"{name}\n{e}");
            MainThreadHelper.I?.ThrowDelayedException_General($"{name}\n{e.Message}");
        }
    }
}
