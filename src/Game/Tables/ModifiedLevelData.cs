namespace Fernwick;

/// <summary>A list of levels that can be played as level group `LevelGroup.Modified`. Authored in content/ModifiedLevelData.xml.</summary>
public sealed class ModifiedLevelData
{
    List<LevelDataPair> _levelDataList = [];

    public int Count => _levelDataList.Count;

    /// <summary>Returns the file of a level, counted from 1; a pair of -1 if there is none.</summary>
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => _levelDataList.GetLevel(displayLevel);
    public void Clear() => _levelDataList.Clear();
    public void Add(int levelGroup, int level) => _levelDataList.Add(new(levelGroup, level));

    /// <summary>Sorts by the numbers that players see.</summary>
    public void SortByReleaseLevel(DataManager dataManager) =>
        _levelDataList = [.. _levelDataList.OrderBy(pair =>
            dataManager.FindReleaseLevelDataByFileLevel(pair.levelGroup, pair.levelID)?.releaseLevel ?? int.MaxValue)];
}
