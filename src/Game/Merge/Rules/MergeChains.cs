namespace Fernwick;

/// <summary>Finds in the tables which elements, spawners and building sites belong together.</summary>
public sealed partial class MergeChains
{
    readonly DataManager _dataManager;
    readonly Dictionary<int, List<MergeSpawnerData>> _spawnerGroupDic = [];
    readonly Dictionary<int, List<MergeElementData>> _canMergeElementGroupDic = [];
    readonly Dictionary<int, List<EpisodeMergeGoalData>> _goalDic = [];

    public MergeChains(DataManager dataManager)
    {
        _dataManager = dataManager;
        foreach (var group in dataManager.GetDatas<MergeElementData>()
            .Where(static row => MergeIDs.CanMergeElementID(row.ID)).GroupBy(static row => row.GetElementGroupID()))
            _canMergeElementGroupDic.Add(group.Key, [.. group.OrderBy(static row => row.ID)]);
        foreach (var group in dataManager.GetDatas<MergeSpawnerData>().GroupBy(static row => row.GetSpawnerGroupID()))
            _spawnerGroupDic.Add(group.Key, [.. group.OrderBy(static row => row.ID)]);
    }

    public List<MergeElementData>? GetCanMergeElementDataListOf(int elementGroupID) => _canMergeElementGroupDic.GetValueOrDefault(elementGroupID);
    public List<MergeSpawnerData>? GetSpawnerDataListOf(int spawnerGroupID) => _spawnerGroupDic.GetValueOrDefault(spawnerGroupID);

    public List<EpisodeMergeGoalData> GetGoals(int episodeID)
    {
        if (!_goalDic.TryGetValue(episodeID, out var goals)) _goalDic.Add(episodeID, goals = _dataManager.GetEpisodeMergeGoalDataList(episodeID));
        return goals;
    }

    /// <summary>Returns the first episode that has a spawner in this slot, or 0 if none has.</summary>
    public int GetSpawnerOpenEpisode(int slotIndex) =>
        Array.Find(_dataManager.GetDatas<EpisodeData>(), row => row.spawnerGroupIDs.Length > slotIndex)?.ID ?? 0;

    /// <summary>Returns the last stage of a spawner in this episode.</summary>
    public int GetSpawnerMaxStage(int episodeID, int spawnerGroupID) =>
        _dataManager.GetEpisodeData(episodeID)?.GetSpawnerMaxStage(spawnerGroupID) ?? 0;

    public bool IsFullyGrown(MergeData island, MergeSpawnerUserData spawner) => _dataManager.GetMergeSpawnerData(spawner.ID) is not { } row
        || row.Stage_Cooked >= GetSpawnerMaxStage(island.currentEpisodeID, spawner.GroupID);

    /// <summary>Returns the building that a site becomes.</summary>
    public int GetGoalElementID(int siteID) =>
        _dataManager.GetMergeElementData(siteID)?.randomChangeElementIDs.FirstOrDefault() ?? 0;

    /// <summary>Returns the groups of things that the tables list for any stage of this spawner.</summary>
    public IEnumerable<int> GetGroupsOfSpawner(int spawnerGroupID) =>
        (GetSpawnerDataListOf(spawnerGroupID) ?? []).SelectMany(static spawner => spawner.elementGroupIDArray).Distinct();

    /// <summary>Returns the group of the spawner in this episode whose tables list this group of things, or 0 if there is none.</summary>
    public int FindSpawnerGroupID(int episodeID, int elementGroupID) => _dataManager.GetEpisodeData(episodeID)?.spawnerGroupIDs
        .FirstOrDefault(group => GetGroupsOfSpawner(group).Contains(elementGroupID)) ?? 0;

    /// <summary>True if a spawner of this episode makes things of this group itself. A spawner's row names first the group that the spawner makes.
    /// Things of the other groups come only from merges.</summary>
    public bool IsMadeBySpawner(int episodeID, int elementGroupID) =>
        FindSpawnerGroupID(episodeID, elementGroupID) is > 0 and var spawner && GetGroupsOfSpawner(spawner).First() == elementGroupID;

    /// <summary>Returns the element whose merge leaves things of this group behind, or null if a spawner makes them.</summary>
    public MergeElementData? FindSource(int episodeID, int elementGroupID)
    {
        if (IsMadeBySpawner(episodeID, elementGroupID) || _dataManager.GetEpisodeData(episodeID) is not { } episode) return null;
        foreach (var row in episode.elementGroupIDs.SelectMany(group => _canMergeElementGroupDic.GetValueOrDefault(group) ?? []))
            if (row.Stage_Cooked < episode.GetElementMaxStage(row.GetElementGroupID())
                && Array.Exists(row.randomGenerateElementIDs, IsOfGroup))
                return row;
        return null;

        bool IsOfGroup(int elementID) => MergeIDs.CanMergeElementID(elementID) && MergeIDs.GetGroupID(elementID) == elementGroupID;
    }

    /// <summary>Returns the buildings that belong to this spawner: those whose site wants, as its first thing,
    /// one from a group of this spawner.</summary>
    public List<int> GetSpawnerGoalIDList(int episodeID, int spawnerGroupID)
    {
        var goals = GetGoals(episodeID);
        return [.. GetGroupsOfSpawner(spawnerGroupID).SelectMany(group => goals.Where(goal => goal.GetElementGroupID() == group))
            .Select(goal => GetGoalElementID(goal.lockedGoalElementID)).Where(static id => id != 0).Distinct()];
    }

    /// <summary>Returns the spawner that a building belongs to, or 0 if there is none.</summary>
    public int GetSpawnerGroupIDForGoal(int episodeID, int goalID) =>
        _dataManager.GetEpisodeData(episodeID)?.spawnerGroupIDs.FirstOrDefault(group => GetSpawnerGoalIDList(episodeID, group).Contains(goalID)) ?? 0;
}
