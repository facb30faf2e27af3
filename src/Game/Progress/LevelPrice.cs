namespace Fernwick;

/// What the start of a level costs.
public static class LevelPrice
{
    /// Whether a start has its price. Main levels that begin with a lesson are free.
    public static bool IsConsumeCurrency(int levelCategoryID, bool useReleaseLevel, int releaseLevelGroup, int releaseLevel) =>
        levelCategoryID != LevelCategory.MAIN || !useReleaseLevel
        || DataManager.I.FindTutorialData(LevelIDType.Release, releaseLevelGroup, releaseLevel, TutorialConditionType.InGamePlayStart) is null;
}
