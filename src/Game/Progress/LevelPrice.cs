namespace Fernwick;

/// <summary>Finds out whether the start of a level has a price.</summary>
public static class LevelPrice
{
    /// <summary>Returns whether a level has a price. All have one, except main levels that begin with a lesson.</summary>
    public static bool IsConsumeCurrency(int levelCategoryID, bool useReleaseLevel, int releaseLevelGroup, int releaseLevel) =>
        levelCategoryID != LevelCategory.Main || !useReleaseLevel
        || DataManager.I.FindTutorialData(LevelIDType.Release, releaseLevelGroup, releaseLevel, TutorialConditionType.InGamePlayStart) is null;
}
