namespace Fernwick;

/// A list of levels that can be played as level group `LevelGroup.Modified`. Authored in content/ModifiedLevelData.xml.
public sealed class ModifiedLevelData
{
    List<LevelDataPair> _levelDataList = [];

    public int Count => _levelDataList.Count;

    /// Returns the file of a level, counted from 1; a pair of -1 if there is none.
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => _levelDataList.GetLevel(displayLevel);
    public void Clear() => _levelDataList.Clear();
    public void Add(int levelGroup, int level) => _levelDataList.Add(new(levelGroup, level));

    /// Sorts by the numbers that players see.
    public void SortByReleaseLevel(DataManager dataManager) =>
        _levelDataList = [.. _levelDataList.OrderBy(pair =>
            dataManager.FindReleaseLevelDataByFileLevel(pair.levelGroup, pair.levelID)?.releaseLevel ?? int.MaxValue)];
}
