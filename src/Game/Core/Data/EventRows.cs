namespace Fernwick;

/// A row that holds from one hour to another, read as UTC or as the player's own time.
public abstract class ADatedData : ASingleIDData_Int
{
    public TimeType timeType;
    public int startYear, startMonth, startDay, startHour;
    public int endYear, endMonth, endDay, endHour;

    public DateTime GetStartTime() => new(startYear, startMonth, startDay, startHour, 0, 0);
    public DateTime GetEndTime() => new(endYear, endMonth, endDay, endHour, 0, 0);

    /// Both ends belong to the time.
    protected bool IsWithin(DateTime time) => GetStartTime() <= time && time <= GetEndTime();

    /// One that begins when the other ends is no conflict.
    public bool IsConflictTime(ADatedData other) => GetStartTime() < other.GetEndTime() && other.GetStartTime() < GetEndTime();
}

/// An event of a season, with missions or with deals.
public sealed class ContentsEventData : ADatedData
{
    public SeasonType seasonType;
    public ContentsOpenType contentsType;
    public bool use;
    public ContentEventType contentEventType;
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int frameDealID;
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int eventSequenceID;
    public AlertType alertType;
    public RewardBoxType rewardBoxType;
    public RewardBoxType unclaimedRewardBoxType;
    public PopupID mainPopupID;
    public PopupID guidePopupID;
    public string contentStartBellSoundID = "";
    public string movingIconStartSoundID = "";
    public string movingIconEndSoundID = "";
    public string middleRewardCompletedSoundID = "";
    public string finishedStateSoundID = "";
    [StringDataID] public string mainPopupTitleStrID = "";
    [StringDataID] public string mainPopupBaseDescStrID = "";
    [StringDataID] public string mainPopupBeforeCongratulationDescStrID = "";
    [StringDataID] public string mainPopupAfterCongratulationDescStrID = "";
    [StringDataID] public string mainPopupCompletedDescStrID = "";
    [StringDataID] public string guideStringID_Description3 = "";
    [StringDataID] public string guideStringID_Description4 = "";

    public bool IsFrameDeal => contentEventType == ContentEventType.DealPackage;
    public bool IsDecoration => contentEventType == ContentEventType.Decoration;
    public bool IsInTime(DateTime localTime) => IsWithin(timeType == TimeType.Utc ? new(GameTimeManager.ToUtc(localTime.Ticks)) : localTime);
}

public sealed class ContentsEventSequenceData : AData
{
    public int ID;
    public int sequence;
    public int uiOrder;
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int finalRewardID;

    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

public sealed class ContentsEventFrameDealData : AData
{
    public int ID;
    public int order;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    public override DataID GetID() => MakeID(ID, order);
    public static DoubleID MakeID(int id, int order) => new(id, order);
    public bool IsFreeItem => iapID < 1;
}

/// Theme 1 is how the game always looks.
public sealed class ResourceThemeData : ASingleIDData_Int
{
    public string description = "";
}

/// When another theme takes its place.
public sealed class ResourceThemeEventData : ADatedData
{
    [Dependency(DataManager.Key.ResourceThemeData)] public int resourceThemeID;

    public bool IsInTime(DateTime utcTime) => IsWithin(timeType == TimeType.Local ? GameTimeManager.ToLocal(utcTime) : utcTime);
}

// ---- competitions

/// The trophies for a victory in the so-many-th try.
public sealed class AllStarArenaTryCountData : AData
{
    public int tryCount;
    public int trophyCount;

    public override DataID GetID() => tryCount;
}

public sealed class AllStarArenaRewardData : ASingleIDData_Int
{
    public int groupID;
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public bool isTopTier;
}

/// So many levels must be won before the arena opens.
public sealed class AllStarArenaRequiredData : ASingleIDData_Int
{
    public int fromLevel;
    public int requiredClearCount;
}

/// The reward for a rank and for those above it that no earlier row has.
public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int topTierFlag;
}

/// For a rank, or for so many victories in a row.
public sealed class PonyRaceRewardData : ASingleIDData_Int
{
    public PonyRaceRewardType rewardType;
    public int value;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}

/// A name for an invented competitor.
public sealed class MultiPlayFakeUserData : ASingleIDData_Int
{
    public string nickName = "";
}

/// Not in a name, please.
public sealed class BadWordData : ASingleIDData_Int
{
    public string word = "";
}
