namespace Fernwick;

/// <summary>Counts levels for the events of the seasons, and removes events without a row. What the player has collected in them stays.</summary>
public sealed class SeasonEvents : AFairEvent, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        (record.seasonDataList ?? [])
            .Where(static seasonData => DataManager.I.GetContentsEventData(seasonData.GetID())?.IsOn(GameTimeManager.UtcNow) is true)
            .SelectMany(static seasonData => seasonData.missionDataList.Where(static mission => !mission.IsAchieved()).Take(2))
            .Select(static mission => mission.GetRow());

    /// <summary>Counts the level for running events that the player has begun: for the first open mission, and for the next one too if this level
    /// finishes the first, and so on.</summary>
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.IsWon || record.IsAbusingState()) return;
        if (Global.SeasonManager.Encore is not null && record.encore is { } encore) encore.currentObjectiveCount++;
        foreach (var seasonData in record.seasonDataList ?? [])
        {
            if (!Global.SeasonManager.RunningIDs.Contains(seasonData.GetID())) continue;
            seasonData.currentObjectiveCount++;
            var progress = MissionProgress.Of(level);
            foreach (var mission in seasonData.missionDataList ?? [])
            {
                if (mission.IsAchieved()) continue;
                progress.Advance(mission);
                if (!mission.IsAchieved()) break;
            }
        }
    }

    /// <summary>Repairs the events when the game begins. Does nothing after a level, so that nothing changes that the player has just seen.</summary>
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel) return;
        FairPlaces.KeepPlaces(record);
        CheckMigrateSeasonCollection(record);
        CheckContentsEvent(record, moment.Now);
    }

    /// <summary>Opens a part of a picture that was bought for money.</summary>
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        if (DataManager.I.FindData<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData,
            row => row.iapID == item.iapID) is not { } frame) return;
        if (DataManager.I.FindContentsEventDataByFrameDealID(frame.NamedID, record) is not { } row) return;
        if (record.GetContentEventData(row.ID) is null)
            record.CreateContentEventData(row.ID, ContentsOpenType.SeasonPackage, row.GetStartTime().Ticks);
        record.OpenFrame(row, frame.order);
    }

    /// <summary>Copies collected parts to the gallery. In old records, only the event has them.</summary>
    static void CheckMigrateSeasonCollection(PlayerRecord record)
    {
        foreach (var collection in record.seasonCollectionDataList ?? [])
        {
            if (collection.pictureID != 0) continue;
            if (FindSeason(collection.ID) is { } season) (collection.pictureID, collection.seasonType) = season;
        }
        foreach (var seasonData in record.seasonDataList ?? [])
        {
            var id = seasonData.GetID();
            if (id == 0 || FindSeason(id) is not var (pictureID, seasonType)) continue;
            var collection = record.GetSeasonCollectionData(id)
                ?? record.CreateSeasonCollectionData(id, seasonData.contentsOpenType, seasonType, pictureID);
            collection.frameOrderList = [.. collection.frameOrderList.Union(seasonData.GetParts())];
        }
    }

    /// <summary>Returns the picture and the season of an event. The first events have no rows any more.</summary>
    static (int pictureID, SeasonType seasonType)? FindSeason(int seasonID) =>
        DataManager.I.GetContentsEventData(seasonID) is { } row ? (row.frameDealID, row.seasonType) : seasonID switch
    {
        1 => (1, SeasonType.Halloween),
        4 => (2, SeasonType.Christmas),
        7 => (3, SeasonType.Spring),
        10 => (4, SeasonType.Summer),
        _ => null,
    };

    /// <summary>Removes events without a row, and updates the missions of the others. Events that are over stay: if a wrong clock removed one, the
    /// player could collect its rewards again.</summary>
    static void CheckContentsEvent(PlayerRecord record, DateTime now)
    {
        record.seasonDataList?.RemoveAll(static seasonData => DataManager.I.GetContentsEventData(seasonData.GetID()) is null);
        foreach (var seasonData in record.seasonDataList ?? []) SeasonRules.MendMissions(record, seasonData, now);
    }
}
