namespace Fernwick;

/// What the seasons bring. Events of past seasons go, and what the player has of them stays.
public sealed class SeasonEvents : AFairEvent, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        (record.seasonDataList ?? []).Where(static seasonData => Global.SeasonManager.RunningIDs.Contains(seasonData.GetID()))
            .SelectMany(static seasonData => seasonData.missionDataList.Where(static mission => !mission.IsAchieved()).Take(2))
            .Select(static mission => mission.GetRow());

    /// Events whose icon the player has seen: the first open mission, and those behind it as long as each is finished by this level.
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

    /// While the game runs, what the player has seen stays.
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (moment is EndedLevel) return;
        SeasonRules.KeepPlaces(record);
        CheckMigrateSeasonCollection(record);
        CheckContentsEvent(record, moment.Now);
    }

    /// A picture that was bought.
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        if (DataManager.I.FindData<ContentsEventFrameDealData>(DataManager.Key.ContentsEventFrameDealData,
            row => row.iapID == item.iapID) is not { } frame) return;
        if (DataManager.I.FindContentsEventDataByFrameDealID(frame.NamedID, record) is not { } row) return;
        if (record.GetContentEventData(row.ID) is null)
            record.CreateContentEventData(row.ID, ContentsOpenType.SeasonPackage, row.GetStartTime().Ticks);
        record.OpenFrame(row, frame.order);
    }

    /// Older records know what the player has collected in a season from its event only, and so lack it in the gallery.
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

    /// The first seasons have no rows any more.
    static (int pictureID, SeasonType seasonType)? FindSeason(int seasonID) =>
        DataManager.I.GetContentsEventData(seasonID) is { } row ? (row.frameDealID, row.seasonType) : seasonID switch
    {
        1 => (1, SeasonType.Halloween),
        4 => (2, SeasonType.Christmas),
        7 => (3, SeasonType.Spring),
        10 => (4, SeasonType.Summer),
        _ => null,
    };

    /// They go with their rows, not by a date that may be wrong: what was claimed stays claimed.
    static void CheckContentsEvent(PlayerRecord record, DateTime now)
    {
        record.seasonDataList?.RemoveAll(static seasonData => DataManager.I.GetContentsEventData(seasonData.GetID()) is null);
        foreach (var seasonData in record.seasonDataList ?? []) SeasonRules.MendContentEventQuest(record, seasonData, now);
    }
}
