namespace Fernwick;

/// What past seasons have left in the record.
public sealed partial class Protocol_GetServerUserData
{
    /// The frames of a season once stood in its event only.
    static void CheckMigrateSeasonCollection(ServerUserData record)
    {
        var collections = record.seasonCollectionDataList ??= [];
        foreach (var collection in collections)
        {
            if (collection.frameDealID != 0 || FindSeason(collection.ID) is not { } season) continue;
            (collection.frameDealID, collection.seasonType) = season;
            if (record.GetContentEventData(collection.ID) is { } contentEvent) collection.frameDealOrderList = [.. contentEvent.frameDealOrderList];
        }
        foreach (var contentEvent in record.contentEventDataList ?? [])
        {
            if (contentEvent.ID == 0 || record.GetSeasonCollectionData(contentEvent.ID) is not null || FindSeason(contentEvent.ID) is not { } season) continue;
            record.CreateSeasonCollectionData(contentEvent.ID, contentEvent.contentsOpenType, season.type, season.frameDealID).frameDealOrderList = [.. contentEvent.frameDealOrderList];
        }
    }

    /// The first seasons have no rows any more. None for what is no frame deal.
    static (int frameDealID, SeasonType type)? FindSeason(int contentsEventID)
    {
        if (DataManager.I.GetContentsEventData(contentsEventID) is { } row) return row.IsFrameDeal ? (row.frameDealID, row.seasonType) : null;
        return contentsEventID switch
        {
            1 => (1, SeasonType.Halloween),
            4 => (2, SeasonType.Christmas),
            7 => (3, SeasonType.Spring),
            10 => (4, SeasonType.Summer),
            _ => null,
        };
    }

    /// Events without a row, and those that began too long ago, are forgotten.
    static void CheckContentsEvent(ServerUserData record, DateTime now)
    {
        var days = ConstDataManager.I.Data.seasonEventRewardThresholdDay;
        if (days < 1) return;
        record.contentEventDataList?.RemoveAll(contentEvent => DataManager.I.GetContentsEventData(contentEvent.GetID()) is null || now.Ticks - contentEvent.startTick > days * TimeSpan.TicksPerDay);
    }
}
