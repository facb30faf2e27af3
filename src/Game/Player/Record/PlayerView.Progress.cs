namespace Fernwick;

/// How far the player has come, and what is open.
public sealed partial class PlayerView
{
    public int GetLoseStreakScore(int levelCategoryID) => Record.GetLoseStreakScore(levelCategoryID);
    public int GetWinStreakScore(int levelCategoryID) => Record.GetWinStreakScore(levelCategoryID);
    public int GetLoseStreakCount(int levelCategoryID) => Record.GetLoseStreakCount(levelCategoryID);
    public int GetWinStreakCount(int levelCategoryID) => Record.GetWinStreakCount(levelCategoryID);
    public int GetClearStreakID(int levelCategoryID) => Record.GetClearStreakID(levelCategoryID);
    public int GetHardClearStreakID(int levelCategoryID) => Record.GetHardClearStreakID(levelCategoryID);
    public int GetFailStreakID(int levelCategoryID) => Record.GetFailStreakID(levelCategoryID);
    public int GetAbsoluteLogicPurchaseID(int levelCategoryID) => Record.GetAbsoluteLogicPurchaseID(levelCategoryID);
    public int GetAbsoluteLogicAccessTimeID(int levelCategoryID) => Record.GetAbsoluteLogicAccessTimeID(levelCategoryID);
    public int GetHardClearStreakScore(int levelCategoryID) => Record.GetHardClearStreakScore(levelCategoryID);

    public bool IsOverAllLevel() => IsOverAllLevel(UseReleaseLevel);
    public bool IsOverAllLevel(bool releaseLevel) => Record.IsOverAllLevel(releaseLevel);

    // ---- contents

    public bool IsEndedTutorialID(int tutorialID) => Record.IsEndedTutorialID(tutorialID);
    public bool IsOpenContents(ContentsOpenType type) => Record.IsOpenContents(type);
    public bool CanShowAdsContents() => IsOpenContents(ContentsOpenType.AdsButtons);

    public StepUpData? GetStepUpInfo(ContentsOpenType contentsType) => Record.GetStepUpData(contentsType);
}
