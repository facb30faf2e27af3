namespace Fernwick;

/// How far the player has come, and what is open.
public sealed partial class PlayerView
{
    public UserPlayData GetUserPlayData(int levelCategoryID) => Record.GetUserPlayData(levelCategoryID);
    public bool IsOverAllLevel() => IsOverAllLevel(UseReleaseLevel);
    public bool IsOverAllLevel(bool releaseLevel) => Record.IsOverAllLevel(releaseLevel);

    // ---- contents

    public bool IsEndedTutorialID(int tutorialID) => Record.IsEndedTutorialID(tutorialID);
    public bool IsOpenContents(ContentsOpenType type) => Record.IsOpenContents(type);
    public bool CanShowAdsContents() => IsOpenContents(ContentsOpenType.AdsButtons);

    public StepUpData? GetStepUpInfo(ContentsOpenType contentsType) => Record.GetStepUpData(contentsType);
}
