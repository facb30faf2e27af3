namespace Fernwick;

/// <summary>An event of a season, with missions or with a picture to unwrap.</summary>
public sealed class ContentsEventData : ADatedData
{
    /// <summary>Folder with the event's pictures, in content/Pictures/events. All years of an event have the same folder.</summary>
    public string folder = "";
    public SeasonType seasonType;
    public ContentsOpenType contentsType;
    public bool use = true;
    public ContentEventType contentEventType;
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int frameDealID;
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int eventSequenceID;

    /// <summary>Price of a small thing for the fair, or of a part of a great one. The gallery always sells these. 0 for events of a season.</summary>
    public int coinPrice;

    /// <summary>For a part of a great thing: the part that must be bought before this one. 0 for none.</summary>
    [Dependency(DataManager.Key.ContentsEventData, NoneValue = 0)] public int afterID;

    /// <summary>Alert that is marked while something of the event waits for the player.</summary>
    public AlertType alertType;
    public RewardBoxType rewardBoxType = RewardBoxType.SeasonEvent;
    public RewardBoxType unclaimedRewardBoxType = RewardBoxType.SeasonEventUnclaimed;
    public PopupID mainPopupID;
    public PopupID guidePopupID;
    public string contentStartBellSoundID = "sfx_season_begin";
    public string movingIconStartSoundID = "sfx_common_move";
    public string movingIconEndSoundID = "sfx_common_get";

    /// <summary>Played when the reward of a mission is in its place.</summary>
    public string middleRewardCompletedSoundID = "sfx_common_complete2";
    public string finishedStateSoundID = "sfx_common_complete";
    [StringDataID] public string mainPopupTitleStrID = "";
    [StringDataID] public string mainPopupBaseDescStrID = "";
    [StringDataID] public string mainPopupBeforeCongratulationDescStrID = "";
    [StringDataID] public string mainPopupAfterCongratulationDescStrID = "";
    [StringDataID] public string mainPopupCompletedDescStrID = "";

    /// <summary>The last two steps in the event's guide. The first ones tell what it asks for.</summary>
    [StringDataID] public string guideStringID_Description3 = "season.guide.step3";
    [StringDataID] public string guideStringID_Description4 = "season.guide.step4";

    /// <summary>True if `seasonID` is this event, in any year. The last two digits of the ID are then the same, so this also works for years without
    /// a row. Decorations that come twice a year have two such endings, but one folder.</summary>
    public bool ComesBackAs(int seasonID) => Array.Exists(DataManager.I.GetDatas<ContentsEventData>(),
        row => row.ID % 100 == seasonID % 100 && row.folder == folder);

    /// <summary>True if `row` is the same event, in any year.</summary>
    public bool IsSameAs(ContentsEventData? row) => row?.folder == folder;

    public bool IsFrameDeal => contentEventType == ContentEventType.DealPackage;
    public bool IsSmall => coinPrice > 0;

    /// <summary>Coins for a part in the gallery.</summary>
    public int PartPrice => IsSmall ? coinPrice : ConstDataManager.I.Data.galleryPartCoinPrice;

    /// <summary>Parts of a decoration.</summary>
    public int PartCount => IsSmall ? 1 : DataManager.I.GetContentEventSequenceDataList(eventSequenceID).Count;
    public bool IsDecoration => contentEventType == ContentEventType.Decoration;
    public KeepsakeKind Kind => IsSmall ? KeepsakeKind.Small : IsDecoration ? KeepsakeKind.Decoration : KeepsakeKind.Picture;
    public bool HasBegun(DateTime utcNow) => GetStartTicksInUtc() <= utcNow.Ticks;
    public bool IsOver(DateTime utcNow) => GetEndTicksInUtc() <= utcNow.Ticks;
    public bool IsOn(DateTime utcNow) => HasBegun(utcNow) && !IsOver(utcNow);
    public bool IsInTime(DateTime localTime) => IsWithin(timeType == TimeType.Utc ? new(GameTimeManager.ToUtc(localTime.Ticks)) : localTime);
    public long GetStartTicksInUtc() => InUtc(GetStartTime());
    public long GetEndTicksInUtc() => InUtc(GetEndTime());
    public string GetTimeUntilStart() => Formats.GetRemainingTimeFormatInDoubleScore(GetStartTicksInUtc() - GameTimeManager.UtcNow.Ticks);
    public string GetAnnouncement() => StringDataManager.I.GetString(ASeasonEvent.Make(this).IsCollected ? "season.next_again" : "season.next",
        GetTimeUntilStart(), StringDataManager.I.GetString(mainPopupTitleStrID));
    long InUtc(DateTime time) => timeType == TimeType.Utc ? time.Ticks : GameTimeManager.ToUtc(time.Ticks);

    /// <summary>Returns one of the event's own pictures.</summary>
    public Picture GetPicture(string name) => Picture.Get($"events/{folder}/{name}");

    /// <summary>Picture for icons: a finished decoration, or the icon of a picture.</summary>
    public Picture Icon => GetPicture(IsFrameDeal ? "icon" : IsSmall ? "1" : "5");

    /// <summary>A decoration as it is shown at the fair. Some hang in the window of their popup,
    /// and have a picture with a stand for the fair.</summary>
    public Picture AtFair => Picture.Exists($"events/{folder}/fair") ? GetPicture("fair") : Icon;

    /// <summary>Background of a decoration.</summary>
    public Picture Stage => IsSmall ? Picture.Get("events/small_stage") : GetPicture("stage");
}

/// <summary>Kinds of things that are shown at the fair. Each kind has its own places.</summary>
public enum KeepsakeKind { Picture, Decoration, Small }

public sealed class ContentsEventSequenceData : AData
{
    public int ID;
    public int sequence;
    public int uiOrder;

    /// <summary>ID of another sequence, which this one replaces for players who won at least `paceWinCount`
    /// levels during a parade; 0 for none.</summary>
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int finalRewardID;

    /// <summary>`eventSequenceID` of the event with this sequence: the sequence's own ID, or the ID of the sequence that it replaces.</summary>
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

public sealed class ContentsEventFrameDealData : AData
{
    public int ID;
    public int order;

    /// <summary>ID of the parts that these replace for players who won at least `paceWinCount` levels during a parade; 0 for none.</summary>
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;

    /// <summary>Levels to win before this part can be unwrapped.</summary>
    public int winCount;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// <summary>`frameDealID` of the event with these parts: their own ID, or the ID of the parts that they replace.</summary>
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, order);
    public static DoubleID MakeID(int id, int order) => new(id, order);
    public bool IsFreeItem => iapID < 1;
}
