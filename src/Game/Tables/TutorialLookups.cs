namespace Fernwick;

public static class TutorialLookups
{
    public static TutorialData? GetTutorialData(this DataManager dataManager, int id) => dataManager.GetData<TutorialData>(id);

    /// <summary>Finds the tutorial of a level. Its row may name the level by its file, and the caller by the number that players see,
    /// or the other way round.</summary>
    public static TutorialData? FindTutorialData(this DataManager dataManager, LevelIDType levelIDType, int levelGroup, int level,
        TutorialConditionType conditionType)
    {
        (int, int)? other = null;
        foreach (var tutorial in dataManager.GetDatas<TutorialData>())
        {
            if (tutorial.conditionType != conditionType) continue;
            var asked = tutorial.levelIDType == levelIDType
                ? (levelGroup, level) : other ??= dataManager.CountInOtherWay(levelIDType, levelGroup, level);
            if (asked == (tutorial.levelGroupID, tutorial.level)) return tutorial;
        }
        return null;
    }

    static (int, int) CountInOtherWay(this DataManager dataManager, LevelIDType levelIDType, int levelGroup, int level)
    {
        if (levelIDType == LevelIDType.File)
            return dataManager.FindReleaseLevelDataByFileLevel(levelGroup, level) is { } released
                ? (released.releaseGroup, released.releaseLevel) : (-1, -1);
        return dataManager.GetReleaseLevelData(levelGroup, level) is { } row ? (row.fileGroup, row.fileLevel) : (levelGroup, level);
    }
}
