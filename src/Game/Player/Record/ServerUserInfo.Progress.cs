using System.Globalization;

namespace Fernwick;

/// How far the player has come, and what is open.
public sealed partial class ServerUserInfo
{
    public UserPlayData? GetUserPlayInfo(int levelCategoryID) => userPlayInfoList.Find(play => play.levelCategoryID == levelCategoryID);

    public int GetLoseStreakScore(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.loseStreakScore ?? 0;
    public int GetWinStreakScore(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.winStreakScore ?? 0;
    public int GetLoseStreakCount(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.loseStreakCount ?? 0;
    public int GetWinStreakCount(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.winStreakCount ?? 0;
    public int GetTryDifficultySignedIndex(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.tryDifficultySignedIndex ?? 0;
    public int GetClearStreakID(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.clearStreakID ?? 0;
    public int GetHardClearStreakID(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.hardClearStreakID ?? 0;
    public int GetFailStreakID(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.failStreakID ?? 0;
    public int GetAbsolutLogicPurchaseID(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.absolutLogicPurchaseID ?? 0;
    public int GetAbsolutLogicAccessTimeID(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.absolutLogicAccessTimeID ?? 0;
    public int GetAccessTimeDiff(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.accessTimeDiff ?? 0;
    public int GetHardClearStreakScore(int levelCategoryID) => GetUserPlayInfo(levelCategoryID)?.hardClearStreakScore ?? 0;

    public bool IsOverAllLevel() => IsOverAllLevel(UseReleaseLevel);
    public bool IsOverAllLevel(bool releaseLevel) => MainAssetCommon.IsOverAllLevel(LevelGroupID, Level, releaseLevel);

    // ---- contents

    public bool IsEndedTutorialID(int tutorialID) => EndedTutorialIDList.Contains(tutorialID);

    /// In test levels everything is open, but for what follows the player's progress.
    public bool IsOpenContents(ContentsOpenType type) =>
        ServerUserData.IsOpenContents(type, LevelGroupID, Level, EndedTutorialIDList, openContentsInfoList);

    /// From the day after it opened.
    public bool CanShowNotification(ContentsOpenType type)
    {
        if (!IsOpenContents(type) || openContentsInfoList.Find(contents => contents.contentsOpenType == type) is not { } contents) return false;
        if (!Common.TryParseGeneralTime(contents.openDateTime ?? "", out var opened)
            && !DateTime.TryParse(contents.openDateTime, CultureInfo.InvariantCulture, out opened)) return false;
        return NetworkCommon.IsEarlierDateInLocalTime(opened, GameTimeManager.UtcNow);
    }

    public bool CanShowAdsContents() => IsOpenContents(ContentsOpenType.AdsButtons);

    public StepUpData? GetStepUpInfo(ContentsOpenType contentsType) => StepUpInfoList.Find(offer => offer.contentsType == contentsType);
}
