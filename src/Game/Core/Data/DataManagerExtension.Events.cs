namespace Fernwick;

using Key = DataManager.Key;

/// Missions, what opens when, events and competitions.
public static partial class DataManagerExtension
{
    // ---- missions

    public static MissionData? GetMissionData(this DataManager dataManager, int id) => dataManager.GetData<MissionData>(Key.MissionData, id);
    public static MissionTypeData? GetMissionTypeData(this DataManager dataManager, int id) => dataManager.GetData<MissionTypeData>(Key.MissionTypeData, id);
    public static BasicMissionData? GetBasicMissionData(this DataManager dataManager, int id) => dataManager.GetData<BasicMissionData>(Key.BasicMissionData, id);
    public static List<BasicMissionData> GetAllBasicMissionDataList(this DataManager dataManager) => dataManager.FindDataList<BasicMissionData>(Key.BasicMissionData, static row => row.use);
    public static BingoMissionRewardData? GetBingoMissionRewardData(this DataManager dataManager, MissionDifficultyType difficulty) => dataManager.GetData<BingoMissionRewardData>(Key.BingoMissionRewardData, difficulty);

    public static IEnumerable<BasicMissionSequenceData> GetCurrentBasicMissionSequenceDataEnumerable(this DataManager dataManager, BasicMissionSequenceData[] rows, int sequenceID) =>
        rows.Where(row => row.ID == sequenceID);

    public static bool IsReadyToRewardedMission(this DataManager dataManager, int missionID, int progress, bool isRewarded) =>
        !isRewarded && dataManager.GetMissionData(missionID) is { } mission && progress >= mission.missionGoalCount;

    /// The missions that chance may choose, without the given ones.
    public static List<MissionData> GetRandomMissionDataList(this DataManager dataManager, List<int>? exceptMissionIDList) =>
        dataManager.FindDataList<MissionData>(Key.MissionData, row => row.useForRandom && exceptMissionIDList?.Contains(row.ID) != true);

    // ---- what opens when

    public static List<ContentsOpenData> GetContentsOpenDataList(this DataManager dataManager) => dataManager.GetDataList<ContentsOpenData>(Key.ContentsOpenData);

    public static ContentsOpenData? FindContentsOpenData(this DataManager dataManager, ContentsOpenType type)
    {
        foreach (var row in dataManager.GetDatas<ContentsOpenData>(Key.ContentsOpenData)) if (row.contentsOpenType == type) return row;
        return null;
    }

    /// 0 for what has no row: it is open to everybody.
    public static int GetContentsOpenLevel(this DataManager dataManager, ContentsOpenType type)
    {
        if (dataManager.FindContentsOpenData(type) is { } row) return row.openLevel;
        Log.Error("Data", $"Not found ContentsOpenData : {type}");
        return 0;
    }

    public static bool IsOpenContentsLevel(this DataManager dataManager, int releaseLevel, ContentsOpenType type) => releaseLevel >= dataManager.GetContentsOpenLevel(type);

    // ---- events

    /// None for one that isn't in use.
    public static ContentsEventData? GetContentsEventData(this DataManager dataManager, int id) => dataManager.GetData<ContentsEventData>(Key.ContentsEventData, id) is { use: true } row ? row : null;
    public static ContentsEventData[] GetAllContentEventDatas(this DataManager dataManager) => Array.FindAll(dataManager.GetDatas<ContentsEventData>(Key.ContentsEventData), static row => row.use);
    public static ContentsEventData? FindContentsEventDataByFrameDealID(this DataManager dataManager, int frameDealID) => dataManager.FindData<ContentsEventData>(Key.ContentsEventData, row => row.frameDealID == frameDealID);

    public static ContentsEventSequenceData? GetContentEventSequenceData(this DataManager dataManager, int sequenceID, int sequence) =>
        dataManager.GetData<ContentsEventSequenceData>(Key.ContentsEventSequenceData, ContentsEventSequenceData.MakeID(sequenceID, sequence));

    public static List<ContentsEventSequenceData> GetContentEventSequenceDataList(this DataManager dataManager, int sequenceID) =>
        dataManager.FindDataList<ContentsEventSequenceData>(Key.ContentsEventSequenceData, row => row.ID == sequenceID);

    /// The highest number there is when the event has no sequence.
    public static int GetFirstSequenceNumber(this DataManager dataManager, int sequenceID) =>
        dataManager.GetContentEventSequenceDataList(sequenceID).Select(static row => row.sequence).DefaultIfEmpty(int.MaxValue).Min();

    public static ContentsEventFrameDealData? GetContentEventFrameDealData(this DataManager dataManager, int dealID, int order) =>
        dataManager.GetData<ContentsEventFrameDealData>(Key.ContentsEventFrameDealData, ContentsEventFrameDealData.MakeID(dealID, order));

    public static List<ContentsEventFrameDealData> GetContentEventFrameDealData(this DataManager dataManager, int dealID) =>
        dataManager.FindDataList<ContentsEventFrameDealData>(Key.ContentsEventFrameDealData, row => row.ID == dealID);

    public static ResourceThemeEventData? GetResourceThemeEventData(this DataManager dataManager, int id) => dataManager.GetData<ResourceThemeEventData>(Key.ResourceThemeEventData, id);
    public static ResourceThemeEventData? FindResourceThemeEventData(this DataManager dataManager, DateTime utcTime) => dataManager.FindData<ResourceThemeEventData>(Key.ResourceThemeEventData, row => row.IsInTime(utcTime));

    // ---- competitions

    public static List<MultiPlayFakeUserData> GetMultiPlayFakeUserDataList(this DataManager dataManager) => dataManager.GetDataList<MultiPlayFakeUserData>(Key.MultiPlayFakeUserData);
    public static List<BadWordData> GetAllBadWordDataList(this DataManager dataManager) => dataManager.GetDataList<BadWordData>(Key.BadWordData);

    public static AllStarArenaTryCountData? GetAllStarArenaTryCountData(this DataManager dataManager, int tryCount) => dataManager.GetData<AllStarArenaTryCountData>(Key.AllStarArenaTryCountData, tryCount);
    public static List<AllStarArenaRewardData> GetAllStarArenaRewardDataList(this DataManager dataManager, int groupID) =>
        [.. dataManager.GetDatas<AllStarArenaRewardData>(Key.AllStarArenaRewardData).Where(row => row.groupID == groupID).OrderBy(static row => row.rank)];

    /// After the last group comes the first again.
    public static int GetNextAllStarArenaRewardGroupID(this DataManager dataManager, int previousGroupID)
    {
        var groups = dataManager.GetDatas<AllStarArenaRewardData>(Key.AllStarArenaRewardData).Select(static row => row.groupID).Order().ToArray();
        return groups.Where(group => group > previousGroupID).Concat(groups).FirstOrDefault(int.MaxValue);
    }

    public static List<ForestLeagueRewardData> GetForestLeagueRankRewardList(this DataManager dataManager) => dataManager.GetDataList<ForestLeagueRewardData>(Key.ForestLeagueRewardData);
    public static ForestLeagueRewardData? GetForestLeagueRankReward(this DataManager dataManager, int rank) => dataManager.FindData<ForestLeagueRewardData>(Key.ForestLeagueRewardData, row => row.rank >= rank);

    public static PonyRaceRewardData? GetPonyRaceBaseRewardData(this DataManager dataManager, int rank) =>
        dataManager.FindData<PonyRaceRewardData>(Key.PonyRaceRewardData, row => row.rewardType == PonyRaceRewardType.BaseReward && row.value == rank);

    /// A streak without a row of its own gets the reward of the longest one.
    public static PonyRaceRewardData? GetPonyRaceRewardDataByWinnersStreak(this DataManager dataManager, int winnersStreak)
    {
        var rows = dataManager.FindDataList<PonyRaceRewardData>(Key.PonyRaceRewardData, static row => row.rewardType == PonyRaceRewardType.WinnersStreak);
        return rows.Find(row => row.value == winnersStreak) ?? rows.MaxBy(static row => row.value);
    }
}
