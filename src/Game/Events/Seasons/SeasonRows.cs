namespace Fernwick;

/// An event of a season, with missions or with a picture to unwrap.
public sealed class ContentsEventData : ADatedData
{
    /// What it looks like lies in content/Pictures/events/{folder}.
    public string folder = "";
    public SeasonType seasonType;
    public ContentsOpenType contentsType;
    public bool use = true;
    public ContentEventType contentEventType;
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int frameDealID;
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int eventSequenceID;

    /// A small thing for the fair, or a part of a great one, which the gallery has from the first day, costs so many coins. 0 for what a season
    /// brings.
    public int coinPrice;

    /// A part of a great thing that hangs on this one is for sale once that is there.
    [Dependency(DataManager.Key.ContentsEventData, NoneValue = 0)] public int afterID;

    /// Marked while something of it waits for the player.
    public AlertType alertType;
    public RewardBoxType rewardBoxType = RewardBoxType.SeasonEvent;
    public RewardBoxType unclaimedRewardBoxType = RewardBoxType.SeasonEventUnclaimed;
    public PopupID mainPopupID;
    public PopupID guidePopupID;
    public string contentStartBellSoundID = "sfx_season_begin";
    public string movingIconStartSoundID = "sfx_common_move";
    public string movingIconEndSoundID = "sfx_common_get";

    /// What a mission has brought lies in its place.
    public string middleRewardCompletedSoundID = "sfx_common_complete2";
    public string finishedStateSoundID = "sfx_common_complete";
    [StringDataID] public string mainPopupTitleStrID = "";
    [StringDataID] public string mainPopupBaseDescStrID = "";
    [StringDataID] public string mainPopupBeforeCongratulationDescStrID = "";
    [StringDataID] public string mainPopupAfterCongratulationDescStrID = "";
    [StringDataID] public string mainPopupCompletedDescStrID = "";

    /// The steps of its guide, below what it asks for.
    [StringDataID] public string guideStringID_Description3 = "season.guide.step3";
    [StringDataID] public string guideStringID_Description4 = "season.guide.step4";

    /// It comes back each year: then the last two digits of its ID are the same, also when its row is gone. Some decorations come twice a year.
    public bool ComesBackAs(int seasonID) => Array.Exists(DataManager.I.GetDatas<ContentsEventData>(DataManager.Key.ContentsEventData),
        row => row.ID % 100 == seasonID % 100 && row.folder == folder);

    /// In whichever year.
    public bool IsSameAs(ContentsEventData? row) => row?.folder == folder;

    public bool IsFrameDeal => contentEventType == ContentEventType.DealPackage;
    public bool IsSmall => coinPrice > 0;

    /// Of the gallery, when its days are over; more while they are still to come, for those who have all others.
    public int PartPrice => IsSmall ? coinPrice
        : HasBegun(GameTimeManager.UtcNow) ? ConstDataManager.I.Data.galleryPartCoinPrice : ConstDataManager.I.Data.galleryPartAheadCoinPrice;

    /// Of a decoration: they come one after the other.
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

    /// One of its own pictures.
    public Picture GetPicture(string name) => Picture.Get($"events/{folder}/{name}");

    /// What stands on its signs: a decoration as it will be, or a picture's own icon.
    public Picture Icon => GetPicture(IsFrameDeal ? "icon" : IsSmall ? "1" : "5");

    /// A decoration by the big tent. One that hangs in its window has brought along what it hangs on.
    public Picture AtFair => Picture.Exists($"events/{folder}/fair") ? GetPicture("fair") : Icon;

    /// Behind a decoration.
    public Picture Stage => IsSmall ? Picture.Get("events/small_stage") : GetPicture("stage");
}

/// What hangs or stands at the fair. Each kind has places of its own.
public enum KeepsakeKind { Picture, Decoration, Small }

public sealed class ContentsEventSequenceData : AData
{
    public int ID;
    public int sequence;
    public int uiOrder;

    /// Takes the place of another sequence for those who have won `paceWinCount` levels while the last parade passed.
    [Dependency(DataManager.Key.ContentsEventSequenceData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int finalRewardID;

    /// The sequence that its event names.
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, sequence);
    public static DoubleID MakeID(int id, int sequence) => new(id, sequence);
}

public sealed class ContentsEventFrameDealData : AData
{
    public int ID;
    public int order;

    /// Takes the place of another picture's parts for those who have won `paceWinCount` levels while the last parade passed.
    [Dependency(DataManager.Key.ContentsEventFrameDealData, RelatedDataFieldName = "ID", NoneValue = 0)] public int insteadOfID;
    public int paceWinCount;

    /// So many levels are won first.
    public int winCount;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;

    /// The picture that its event names.
    public int NamedID => insteadOfID != 0 ? insteadOfID : ID;

    public override DataID GetID() => MakeID(ID, order);
    public static DoubleID MakeID(int id, int order) => new(id, order);
    public bool IsFreeItem => iapID < 1;
}
