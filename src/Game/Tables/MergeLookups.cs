namespace Fernwick;

using Key = DataManager.Key;

/// <summary>The merge board and its episodes.</summary>
public static class MergeLookups
{
    public static EpisodeData? GetEpisodeData(this DataManager dataManager, int id) => dataManager.GetData<EpisodeData>(id);
    public static List<EpisodeData> GetEpisodeDataList(this DataManager dataManager) => dataManager.GetDataList<EpisodeData>(Key.EpisodeData);

    // ---- elements

    public static MergeElementData? GetMergeElementData(this DataManager dataManager, int id) =>
        dataManager.GetData<MergeElementData>(id);

    public static List<MergeElementData> GetSortedMergeElementDataList(this DataManager dataManager, int elementGroupID) =>
        [.. dataManager.GetDatas<MergeElementData>().Where(row => row.GetElementGroupID() == elementGroupID)
            .OrderBy(static row => row.ID)];

    public static List<MergeElementData> GetSortedMergeElementDataList(this DataManager dataManager, int elementGroupID, int maxStage)
    {
        var list = dataManager.GetSortedMergeElementDataList(elementGroupID);
        while (list.Count > 0 && list[^1].Stage_Cooked > maxStage) list.RemoveAt(list.Count - 1);
        return list;
    }

    public static SignatureOfElementData? GetSignatureOfElementData(this DataManager dataManager, int id) =>
        dataManager.GetData<SignatureOfElementData>(id);
    public static List<SignatureOfElementData> GetSignatureOfElementDataList(this DataManager dataManager) =>
        dataManager.GetDataList<SignatureOfElementData>(Key.SignatureOfElementData);
    public static SignatureOfElementData? FindSignatureOfElementDataByElementID(this DataManager dataManager, int elementID) =>
        dataManager.FindData<SignatureOfElementData>(Key.SignatureOfElementData, row => row.elementID == elementID);

    // ---- spawners

    public static MergeSpawnerData? GetMergeSpawnerData(this DataManager dataManager, int id) =>
        dataManager.GetData<MergeSpawnerData>(id);
    public static List<MergeSpawnerData> GetSortedMergeSpawnerDataList(this DataManager dataManager, int spawnerGroupID) =>
        [.. dataManager.GetDatas<MergeSpawnerData>().Where(row => row.GetSpawnerGroupID() == spawnerGroupID)
            .OrderBy(static row => row.ID)];

    public static MergeSpawnElementData? GetMergeSpawnElementData(this DataManager dataManager, int spawnerID, int subID) =>
        dataManager.GetData<MergeSpawnElementData>(MergeSpawnElementData.MakeID(spawnerID, subID));
    public static List<MergeSpawnElementData> GetMergeSpawnElementDataList(this DataManager dataManager, int spawnerID) =>
        dataManager.FindDataList<MergeSpawnElementData>(Key.MergeSpawnElementData, row => row.ID == spawnerID);

    /// <summary>Returns all elements that the spawner can bring, each once.</summary>
    public static List<int> GetElementIDListForSpawner(this DataManager dataManager, int spawnerID) =>
        [.. dataManager.GetMergeSpawnElementDataList(spawnerID).SelectMany(static row => row.spawnElementIDArray).Distinct()];

    /// <summary>Returns all elements that the spawner can bring, in the order of their stages, each with its share in percent.</summary>
    public static List<(int ID, int Percent)> GetElementSharesOfSpawner(this DataManager dataManager, int spawnerID)
    {
        int[] all = [.. dataManager.GetMergeSpawnElementDataList(spawnerID).SelectMany(static row => row.spawnElementIDArray)];
        return [.. all.CountBy(static id => id).OrderBy(static share => share.Key)
            .Select(share => (share.Key, (int)MathF.Round(share.Value * 100f / all.Length)))];
    }

    /// <summary>Returns the first episode in which a spawner can reach this stage, or 0 if there is none.</summary>
    public static int GetUnlockSpawnerEpisodeID(this DataManager dataManager, int spawnerGroupID, int stage) =>
        dataManager.FindData<EpisodeData>(Key.EpisodeData,
            row => row.spawnerGroupIDs.Contains(spawnerGroupID) && row.GetSpawnerMaxStage(spawnerGroupID) >= stage)?.ID ?? 0;

    // ---- goals; an episode without rows uses those of episode 0

    public static EpisodeMergeGoalData? GetEpisodeMergeGoalData(this DataManager dataManager, int episodeID, int goalElementID) =>
        dataManager.GetData<EpisodeMergeGoalData>(EpisodeMergeGoalData.MakeID(episodeID, goalElementID))
        ?? dataManager.GetData<EpisodeMergeGoalData>(EpisodeMergeGoalData.MakeID(0, goalElementID));

    public static MergeGoalRewardData? GetMergeGoalRewardData(this DataManager dataManager, int episodeID, int goalElementID) =>
        dataManager.GetData<MergeGoalRewardData>(MergeGoalRewardData.MakeID(episodeID, goalElementID))
        ?? dataManager.GetData<MergeGoalRewardData>(MergeGoalRewardData.MakeID(0, goalElementID));

    public static List<EpisodeMergeGoalData> GetEpisodeMergeGoalDataList(this DataManager dataManager, int episodeID)
    {
        var rows = dataManager.FindDataList<EpisodeMergeGoalData>(Key.EpisodeMergeGoalData, row => row.episodeID == episodeID);
        return rows.Count > 0 ? rows : dataManager.FindDataList<EpisodeMergeGoalData>(Key.EpisodeMergeGoalData, static row => row.episodeID == 0);
    }

    /// <summary>Returns the first building site that asks for this element.</summary>
    public static EpisodeMergeGoalData? FindEpisodeMergeGoalDataOfConsumeElement(this DataManager dataManager, int episodeID, int elementID) =>
        dataManager.GetEpisodeMergeGoalDataList(episodeID).Find(row => row.consumeElementIDs.Contains(elementID));
}
