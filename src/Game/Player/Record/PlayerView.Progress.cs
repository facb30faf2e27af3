using System.Globalization;

namespace Fernwick;

/// <summary>The player's progress, and contents that are open.</summary>
public sealed partial class PlayerView
{
    public UserPlayData GetUserPlayData(int levelCategoryID) => Record.GetUserPlayData(levelCategoryID);
    public bool IsOverAllLevel() => IsOverAllLevel(UseReleaseLevel);
    public bool IsOverAllLevel(bool releaseLevel) => Record.IsOverAllLevel(releaseLevel);

    // ---- contents

    public bool HasSkill(int skillID) => Record.userSkillData?.HasSkill(skillID) is true;
    public bool IsEndedTutorialID(int tutorialID) => Record.IsEndedTutorialID(tutorialID);
    public bool IsOpenContents(ContentsOpenType type) => Record.IsOpenContents(type);

    /// <summary>Returns the content that opens next, among those that the fair announces.</summary>
    public ContentsOpenData? FindNextContents() => FindNext(static row => row.nameID != "");

    /// <summary>Returns the place that opens next. Tools such as boosters are left out.</summary>
    public ContentsOpenData? FindNextAttraction() => FindNext(static row => row.isAttraction);

    ContentsOpenData? FindNext(Func<ContentsOpenData, bool> counts) =>
        DataManager.I.GetDatas<ContentsOpenData>()
            .Where(row => counts(row) && !IsOpenContents(row.contentsOpenType)).MinBy(static row => row.openLevel);

    /// <summary>Returns whether a desktop notification may mention the content.
    /// On the day when the content opens, only the fair announces it.</summary>
    public bool CanShowNotification(ContentsOpenType type, DateTime utcTime) =>
        IsOpenContents(type) && Record.openContentsDataList.Find(contents => contents.contentsOpenType == type) is { openDateTime: { } opened }
        && (Formats.TryParseGeneralTime(opened, out var time) || DateTime.TryParse(opened, CultureInfo.InvariantCulture, out time))
        && Calendar.IsEarlierDateInLocalTime(time, utcTime);

    public bool CanShowAdsContents() => IsOpenContents(ContentsOpenType.AdsButtons);

    public StepUpData? GetStepUpInfo(ContentsOpenType contentsType) => Record.GetStepUpData(contentsType);
}
