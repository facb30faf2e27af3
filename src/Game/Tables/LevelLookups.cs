namespace Fernwick;

using Key = DataManager.Key;

/// <summary>Levels: their numbers, their categories, and the versions of the game that have them.</summary>
public static class LevelLookups
{
    /// <summary>Returns the row of a level. The groups `ElementTest` and `Modified` borrow the files of other levels:
    /// for them, returns the row of the borrowed file.</summary>
    public static ReleaseLevelData? GetReleaseLevelData(this DataManager dataManager, int releaseGroup, int releaseLevel)
    {
        if (releaseGroup is LevelGroup.ElementTest)
            return dataManager.FindReleaseLevelDataByFileLevel(SpecialLevels.GetElementTestLevelGroupID(releaseLevel, true),
                SpecialLevels.GetElementTestLevel(releaseLevel, false));
        if (releaseGroup is LevelGroup.Modified)
            return dataManager.FindReleaseLevelDataByFileLevel(SpecialLevels.GetModifiedLevelGroupID(releaseLevel, true),
                SpecialLevels.GetModifiedLevel(releaseLevel, false));
        return dataManager.GetData<ReleaseLevelData>(ReleaseLevelData.MakeID(releaseGroup, releaseLevel));
    }

    public static ReleaseLevelData? FindReleaseLevelDataByFileLevel(this DataManager dataManager, int fileGroup, int fileLevel) =>
        dataManager.FindData<ReleaseLevelData>(Key.ReleaseLevelData, row => row.fileGroup == fileGroup && row.fileLevel == fileLevel);

    public static List<ReleaseLevelData> GetReleaseLevelDataList(this DataManager dataManager, int releaseGroup) =>
        dataManager.FindDataList<ReleaseLevelData>(Key.ReleaseLevelData, row => row.releaseGroup == releaseGroup);

    // ---- categories

    public static LevelCategoryStageLevelData? GetLevelCategoryStageLevelData(this DataManager dataManager, int levelCategoryID, int stage,
        int level) =>
        dataManager.GetData<LevelCategoryStageLevelData>(LevelCategoryStageLevelData.MakeID(levelCategoryID, stage, level));

    /// <summary>Returns the levels of a category in the order of play.</summary>
    public static List<LevelCategoryStageLevelData> GetLevelCategoryStageLevelDataList(this DataManager dataManager, int levelCategoryID) =>
        [.. dataManager.GetDatas<LevelCategoryStageLevelData>().Where(row => row.levelCategoryID == levelCategoryID)
            .OrderBy(static row => row.stage).ThenBy(static row => row.level)];

    /// <summary>Returns the row with the nearest `targetTryCount`. Of several such rows, returns the one with the lowest `maxMoves` that is enough
    /// for the level, or else with the highest.</summary>
    public static LevelCategoryAddMovesData? GetLevelCategoryAddMovesData(this DataManager dataManager, int levelCategoryID, int targetTryCount,
        int moves)
    {
        var rows = dataManager.FindDataList<LevelCategoryAddMovesData>(Key.LevelCategoryAddMovesData, row => row.ID == levelCategoryID);
        if (rows.Count == 0) return null;
        var nearest = rows.MinBy(row => Math.Abs(row.targetTryCount - targetTryCount))!.targetTryCount;
        rows.RemoveAll(row => row.targetTryCount != nearest);
        return rows.Where(row => row.maxMoves >= moves).MinBy(static row => row.maxMoves) ?? rows.MaxBy(static row => row.maxMoves);
    }

    // ---- versions of the game

    /// <summary>Returns the row of this version of the game. Early versions began with a 0 instead of the major number of the release.</summary>
    public static VersionData? GetReleaseVersionData(string? version)
    {
        if (string.IsNullOrEmpty(version)) return null;
        return DataManager.I.GetVersionData(version[0] == '0' ? $"{ConstDataManager.I.Data.releaseMajorLevel}{version[1..]}" : version);
    }

    // ---- rows by their ID

    public static LevelCategoryData? GetLevelCategoryData(this DataManager dataManager, int id) =>
        dataManager.GetData<LevelCategoryData>(id);
    public static LevelOverrideBySkillData? GetLevelOverrideBySkillData(this DataManager dataManager, int skillID) =>
        dataManager.GetData<LevelOverrideBySkillData>(skillID);
    public static RandomLevelListData? GetRandomLevelListData(this DataManager dataManager, int id) =>
        dataManager.GetData<RandomLevelListData>(id);
    public static VersionData? GetVersionData(this DataManager dataManager, string version) =>
        dataManager.GetData<VersionData>(version);
}
