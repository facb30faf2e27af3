namespace Fernwick;

/// Levels with an order of their own, as level group `LevelGroup.MODIFIED`. Authored in content/ModifiedLevelData.xml.
public sealed class ModifiedLevelData
{
    List<LevelDataPair> levelDataList = [];

    public int Count => levelDataList.Count;

    /// Returns the file of a level, counted from 1; a pair of -1 if there is none.
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => levelDataList.GetLevel(displayLevel);
    public void Clear() => levelDataList.Clear();
    public void Add(int levelGroup, int level) => levelDataList.Add(new(levelGroup, level));

    /// Sorts by the numbers that players see.
    public void SortByReleaseLevel(DataManager dataManager) =>
        levelDataList = [.. levelDataList.OrderBy(pair =>
            dataManager.FindReleaseLevelDataByFileLevel(pair.levelGroup, pair.levelID)?.releaseLevel ?? int.MaxValue)];
}
