namespace Fernwick;

/// An event of a season, with missions or with a picture to unwrap.
public sealed class ContentsEventData : ADatedData
{
    /// Folder with the event's pictures, in content/Pictures/events. All years of an event have the same folder.
    public string folder = "";
    public SeasonType seasonType;
    public ContentsOpenType contentsType;
    public bool use = true;
    public ContentEventType contentEventType;
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int frameDealID;
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int eventSequenceID;

    /// Price of a small thing for the fair, or of a part of a great one. The gallery always sells these. 0 for events of a season.
    public int coinPrice;

    /// For a part of a great thing: the part that must be bought before this one. 0 for none.
    [Dependency(DataManager.Key.ContentsEventData, NoneValue = 0)] public int afterID;

    /// Alert that is marked while something of the event waits for the player.
    public AlertType alertType;
    public RewardBoxType rewardBoxType = RewardBoxType.SeasonEvent;
    public RewardBoxType unclaimedRewardBoxType = RewardBoxType.SeasonEventUnclaimed;
    public PopupID mainPopupID;
    public PopupID guidePopupID;
    public string contentStartBellSoundID = "sfx_season_begin";
    public string movingIconStartSoundID = "sfx_common_move";
    public string movingIconEndSoundID = "sfx_common_get";

    /// Played when the reward of a mission is in its place.
    public string middleRewardCompletedSoundID = "sfx_common_complete2";
    public string finishedStateSoundID = "sfx_common_complete";
    [StringDataID] public string mainPopupTitleStrID = "";
    [StringDataID] public string mainPopupBaseDescStrID = "";
    [StringDataID] public string mainPopupBeforeCongratulationDescStrID = "";
    [StringDataID] public string mainPopupAfterCongratulationDescStrID = "";
    [StringDataID] public string mainPopupCompletedDescStrID = "";

    /// The last two steps in the event's guide. The first ones tell what it asks for.
    [StringDataID] public string guideStringID_Description3 = "season.guide.step3";
    [StringDataID] public string guideStringID_Description4 = "season.guide.step4";

    /// True if `seasonID` is this event, in any year. The last two digits of the ID are then the same, so this also works for years without a row.
    /// Decorations that come twice a year have two such endings, but one folder.
    public bool ComesBackAs(int seasonID) => Array.Exists(DataManager.I.GetDatas<ContentsEventData>(),
        row => row.ID % 100 == seasonID % 100 && row.folder == folder);

    /// True if `row` is the same event, in any year.
    public bool IsSameAs(ContentsEventData? row) => row?.folder == folder;

    public bool IsFrameDeal => contentEventType == ContentEventType.DealPackage;
    public bool IsSmall => coinPrice > 0;

    /// Coins for a part in the gallery.
    public int PartPrice => IsSmall ? coinPrice : ConstDataManager.I.Data.galleryPartCoinPrice;

    /// Parts of a decoration.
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

    /// Returns one of the event's own pictures.
    public Picture GetPicture(string name) => Picture.Get($"events/{folder}/{name}");

    /// Picture for icons: a finished decoration, or the icon of a picture.
    public Picture Icon => GetPicture(IsFrameDeal ? "icon" : IsSmall ? "1" : "5");

    /// A decoration as it is shown at the fair. Some hang in the window of their popup, and have a picture with a stand for the fair.
    public Picture AtFair => Picture.Exists($"events/{folder}/fair") ? GetPicture("fair") : Icon;

    /// Background of a decoration.
    public Picture Stage => IsSmall ? Picture.Get("events/small_stage") : GetPicture("stage");
}

/// Kinds of things that are shown at the fair. Each kind has its own places.
public enum KeepsakeKind { Picture, Decoration, Small }

public sealed class ContentsEventSequenceData : AData
{
    public int ID;
    public int sequence;
    public int uiOrder;

    /// ID of another sequence, which this one replaces for players who won at least `paceWinCount` levels during a parade; 0 for none.
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int finalRewardID;

    /// `eventSequenceID` of the event with this sequence: the sequence's own ID, or the ID of the sequence that it replaces.
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

public sealed class ContentsEventFrameDealData : AData
{
    public int ID;
    public int order;

    /// ID of the parts that these replace for players who won at least `paceWinCount` levels during a parade; 0 for none.
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;

    /// Levels to win before this part can be unwrapped.
    public int winCount;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// `frameDealID` of the event with these parts: their own ID, or the ID of the parts that they replace.
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, order);
    public static DoubleID MakeID(int id, int order) => new(id, order);
    public bool IsFreeItem => iapID < 1;
}
