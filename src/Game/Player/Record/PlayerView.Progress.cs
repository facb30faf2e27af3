using System.Globalization;

namespace Fernwick;

/// How far the player has come, and what is open.
public sealed partial class PlayerView
{
    public UserPlayData GetUserPlayData(int levelCategoryID) => Record.GetUserPlayData(levelCategoryID);
    public bool IsOverAllLevel() => IsOverAllLevel(UseReleaseLevel);
    public bool IsOverAllLevel(bool releaseLevel) => Record.IsOverAllLevel(releaseLevel);

    // ---- contents

    public bool HasSkill(int skillID) => Record.userSkillData?.HasSkill(skillID) is true;
    public bool IsEndedTutorialID(int tutorialID) => Record.IsEndedTutorialID(tutorialID);
    public bool IsOpenContents(ContentsOpenType type) => Record.IsOpenContents(type);

    /// On the day on which something opens, the fair itself tells of it. From the next one on, the desktop may remind of it.
    public bool CanShowNotification(ContentsOpenType type, DateTime utcTime) =>
        IsOpenContents(type) && Record.openContentsDataList.Find(contents => contents.contentsOpenType == type) is { openDateTime: { } opened }
        && (Formats.TryParseGeneralTime(opened, out var time) || DateTime.TryParse(opened, CultureInfo.InvariantCulture, out time))
        && Calendar.IsEarlierDateInLocalTime(time, utcTime);

    public bool CanShowAdsContents() => IsOpenContents(ContentsOpenType.AdsButtons);

    public StepUpData? GetStepUpInfo(ContentsOpenType contentsType) => Record.GetStepUpData(contentsType);
}
