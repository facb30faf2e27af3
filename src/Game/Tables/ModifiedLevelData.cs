namespace Fernwick;

/// Levels that play in an order of their own: as the group -1, authored in content/ModifiedLevelData.xml.
public sealed class ModifiedLevelData
{
    List<LevelDataPair> levelDataList = [];

    public int Count => levelDataList.Count;

    /// Counted from 1. A pair of -1 where there is none.
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => levelDataList.GetLevel(displayLevel);
    public void Clear() => levelDataList.Clear();
    public void Add(int levelGroup, int level) => levelDataList.Add(new(levelGroup, level));

    /// In the order of the levels as players count them.
    public void SortByReleaseLevel(DataManager dataManager) =>
        levelDataList = [.. levelDataList.OrderBy(pair =>
            dataManager.FindReleaseLevelDataByFileLevel(pair.levelGroup, pair.levelID)?.releaseLevel ?? int.MaxValue)];
}
