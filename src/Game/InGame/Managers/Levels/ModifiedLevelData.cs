namespace Fernwick;

/// The file of a level.
public readonly record struct LevelDataPair(int levelGroup, int levelID);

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
    public void SortByReleaseLevel(DataManager dataManager)
    {
        var rows = dataManager.GetDatas<ReleaseLevelData>(DataManager.Key.ReleaseLevelData);
        levelDataList = [.. levelDataList.OrderBy(pair => Array.Find(rows, row => row.fileGroup == pair.levelGroup && row.fileLevel == pair.levelID)?.releaseLevel ?? int.MaxValue)];
    }
}

/// The levels that tutorials play, as the group -2.
public sealed class ElementTestLevelManager : SingletonMonoBehaviour<ElementTestLevelManager>
{
    readonly List<LevelDataPair> _levelDataList = [];

    public int Count => _levelDataList.Count;
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => _levelDataList.GetLevel(displayLevel);
    public void Clear() => _levelDataList.Clear();
    public void Add(int levelGroup, int level) => _levelDataList.Add(new(levelGroup, level));

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tutorial in DataManager.I.GetDatas<TutorialData>(DataManager.Key.TutorialData))
            if (tutorial.conditionType == TutorialConditionType.InGamePlayStart) Add(tutorial.levelGroupID, tutorial.level);
    }
}

static class LevelDataPairs
{
    public static (int levelGroup, int levelID) GetLevel(this List<LevelDataPair> pairs, int displayLevel) =>
        displayLevel < 1 || displayLevel > pairs.Count ? (-1, -1) : (pairs[displayLevel - 1].levelGroup, pairs[displayLevel - 1].levelID);
}
