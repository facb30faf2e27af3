namespace Fernwick;

/// What the tables of the merge board say of groups: read once, then looked up.
public sealed partial class MergeChains
{
    readonly DataManager _dataManager;
    readonly Dictionary<int, List<MergeSpawnerData>> _spawnerGroupDic = [];
    readonly Dictionary<int, List<MergeElementData>> _canMergeElementGroupDic = [];
    readonly Dictionary<int, List<EpisodeMergeGoalData>> _goalDic = [];

    public MergeChains(DataManager dataManager)
    {
        _dataManager = dataManager;
        foreach (var group in dataManager.GetDatas<MergeElementData>(DataManager.Key.MergeElementData)
            .Where(static row => MergeIDs.CanMergeElementID(row.ID)).GroupBy(static row => row.GetElementGroupID()))
            _canMergeElementGroupDic.Add(group.Key, [.. group.OrderBy(static row => row.ID)]);
        foreach (var group in dataManager.GetDatas<MergeSpawnerData>(DataManager.Key.MergeSpawnerData).GroupBy(static row => row.GetSpawnerGroupID()))
            _spawnerGroupDic.Add(group.Key, [.. group.OrderBy(static row => row.ID)]);
    }

    public List<MergeElementData>? GetCanMergeElementDataListOf(int elementGroupID) => _canMergeElementGroupDic.GetValueOrDefault(elementGroupID);
    public List<MergeSpawnerData>? GetSpawnerDataListOf(int spawnerGroupID) => _spawnerGroupDic.GetValueOrDefault(spawnerGroupID);

    public List<EpisodeMergeGoalData> GetGoals(int episodeID)
    {
        if (!_goalDic.TryGetValue(episodeID, out var goals)) _goalDic.Add(episodeID, goals = _dataManager.GetEpisodeMergeGoalDataList(episodeID));
        return goals;
    }

    /// The first episode with so many spawners; 0 when none has them.
    public int GetSpawnerOpenEpisode(int slotIndex) =>
        Array.Find(_dataManager.GetDatas<EpisodeData>(DataManager.Key.EpisodeData), row => row.spawnerGroupIDs.Length > slotIndex)?.ID ?? 0;

    /// How far a spawner may grow in this episode.
    public int GetSpawnerMaxStage(int episodeID, int spawnerGroupID) =>
        _dataManager.GetEpisodeData(episodeID)?.GetSpawnerMaxStage(spawnerGroupID) ?? 0;

    public bool IsFullyGrown(MergeData island, MergeSpawnerUserData spawner) => _dataManager.GetMergeSpawnerData(spawner.ID) is not { } row
        || row.Stage_Cooked >= GetSpawnerMaxStage(island.currentEpisodeID, spawner.GroupID);

    /// What a locked goal turns into.
    public int GetGoalElementID(int siteID) =>
        _dataManager.GetMergeElementData(siteID)?.randomChangeElementIDs.FirstOrDefault() ?? 0;

    /// What a spawner brings in any of its stages.
    public IEnumerable<int> GetGroupsOfSpawner(int spawnerGroupID) =>
        (GetSpawnerDataListOf(spawnerGroupID) ?? []).SelectMany(static spawner => spawner.elementGroupIDArray).Distinct();

    /// The spawner that brings such things in this episode; 0 when none does.
    public int FindSpawnerGroupID(int episodeID, int elementGroupID) => _dataManager.GetEpisodeData(episodeID)?.spawnerGroupIDs
        .FirstOrDefault(group => GetGroupsOfSpawner(group).Contains(elementGroupID)) ?? 0;

    /// A spawner brings such things in this episode, and they don't only come of its others.
    public bool IsBrought(int episodeID, int elementGroupID) =>
        FindSpawnerGroupID(episodeID, elementGroupID) is > 0 and var spawner && GetGroupsOfSpawner(spawner).First() == elementGroupID;

    /// What leaves such things behind when it merges; null when spawners bring them.
    public MergeElementData? FindSource(int episodeID, int elementGroupID)
    {
        if (IsBrought(episodeID, elementGroupID) || _dataManager.GetEpisodeData(episodeID) is not { } episode) return null;
        foreach (var row in episode.elementGroupIDs.SelectMany(group => _canMergeElementGroupDic.GetValueOrDefault(group) ?? []))
            if (row.Stage_Cooked < episode.GetElementMaxStage(row.GetElementGroupID())
                && Array.Exists(row.randomGenerateElementIDs, IsMeant))
                return row;
        return null;

        bool IsMeant(int elementID) => MergeIDs.CanMergeElementID(elementID) && MergeIDs.GetGroupID(elementID) == elementGroupID;
    }

    /// The goals that are built with this spawner: what they want first comes from it.
    public List<int> GetSpawnerGoalIDList(int episodeID, int spawnerGroupID)
    {
        var goals = GetGoals(episodeID);
        return [.. GetGroupsOfSpawner(spawnerGroupID).SelectMany(group => goals.Where(goal => goal.GetElementGroupID() == group))
            .Select(goal => GetGoalElementID(goal.lockedGoalElementID)).Where(static id => id != 0).Distinct()];
    }

    /// The spawner that a goal is built with; 0 when none is.
    public int GetSpawnerGroupIDForGoal(int episodeID, int goalID) =>
        _dataManager.GetEpisodeData(episodeID)?.spawnerGroupIDs.FirstOrDefault(group => GetSpawnerGoalIDList(episodeID, group).Contains(goalID)) ?? 0;
}
