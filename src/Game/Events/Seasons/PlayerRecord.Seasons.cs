namespace Fernwick;

/// Events of a season, and the frames that the player has filled in them.
public sealed partial class PlayerRecord
{
    [Field(2014)] public List<ContentEventData> contentEventDataList = [];
    [Field(2019)] public List<SeasonCollectionData> seasonCollectionDataList = [];

    public ContentEventData? GetContentEventData(int contentsEventID) =>
        contentEventDataList?.Find(contentEvent => contentEvent.GetID() == contentsEventID);

    /// Begins the event, or an earlier run of it anew. Its missions and deals stay.
    public ContentEventData CreateContentEventData(int contentsEventID, ContentsOpenType contentsOpenType, long startTimeTick)
    {
        var contentEvent = GetContentEventData(contentsEventID);
        if (contentEvent is null) (contentEventDataList ??= []).Add(contentEvent = new());
        (contentEvent.ID, contentEvent.contentsOpenType) = (contentsEventID, contentsOpenType);
        (contentEvent.startTick, contentEvent.state) = (startTimeTick, ContentEventState.InProgress);
        contentEvent.currentObjectiveCount = 0;
        if (DataManager.I.GetContentsEventData(contentsEventID) is { IsFrameDeal: false } row)
            contentEvent.currentSequence = DataManager.I.GetFirstSequenceNumber(row.eventSequenceID);
        return contentEvent;
    }

    public bool HasFrameDeal(int ID, ContentsOpenType contentsOpenType, int order) =>
        contentEventDataList?.Exists(contentEvent => contentEvent.ID == ID && contentEvent.contentsOpenType == contentsOpenType
            && contentEvent.frameDealOrderList.Contains(order)) ?? false;

    public SeasonCollectionData? GetSeasonCollectionData(int ID) => seasonCollectionDataList?.Find(collection => collection.ID == ID);

    public SeasonCollectionData CreateSeasonCollectionData(int ID, ContentsOpenType contentsOpenType, SeasonType seasonType, int frameDealID)
    {
        var collection = new SeasonCollectionData { ID = ID, contentsOpenType = contentsOpenType, seasonType = seasonType,
            frameDealID = frameDealID };
        (seasonCollectionDataList ??= []).Add(collection);
        return collection;
    }

    /// An event of a season: a row of missions, or a frame that fills deal by deal. A frame has no missions, and so none of what is
    /// asked about them.
    public sealed class ContentEventData
    {
        [Field(0)] public long startTick;
        [Field(1)] public ContentsOpenType contentsOpenType;
        [Field(2)] public ContentEventState state;

        /// The number of the current mission, from 1.
        [Field(3)] public int currentSequence;

        /// Levels that were won meanwhile.
        [Field(5)] public int currentObjectiveCount;
        [Field(6)] public bool isFinalRewarded;

        /// The current mission as it was when last looked at.
        [Field(7)] public MissionData? prevMissionData;
        [Field(8)] public List<MissionData> missionDataList = [];
        [Field(10)] public List<int> frameDealOrderList = [];
        [Field(11)] public int ID;

        /// Old records lack the ID of their event; its type tells it.
        public int GetID() => ID != 0 ? ID : contentsOpenType switch
        {
            ContentsOpenType.HalloweenPackage => 1,
            ContentsOpenType.HalloweenDesert1 => 2,
            ContentsOpenType.HalloweenDesert2 => 3,
            ContentsOpenType.ChristmasPackage => 4,
            ContentsOpenType.HollyJollyChristmas1 => 5,
            ContentsOpenType.HollyJollyChristmas2 => 6,
            ContentsOpenType.SpringPackage => 7,
            ContentsOpenType.DiySpringWreath1 => 8,
            ContentsOpenType.DiySpringWreath2 => 9,
            ContentsOpenType.SeasonPackage or ContentsOpenType.SummerPackage => 10,
            ContentsOpenType.SeasonEvent1 or ContentsOpenType.SummerEvent1 => 11,
            ContentsOpenType.SeasonEvent2 or ContentsOpenType.SummerEvent2 => 12,
            _ => NoID(),
        };

        int NoID()
        {
            Log.Error("Record", $"Invalid ContentEventData. ID : {ID}, ContentsOpenType : {contentsOpenType}");
            return 0;
        }

        bool IsFrameDeal => DataManager.I.GetContentsEventData(GetID()) is { IsFrameDeal: true };
        MissionData? LastMission => IsLastMission() ? missionDataList[^1] : null;

        public MissionData? GetCurrentMissionData() => IsFrameDeal ? null : missionDataList.ElementAtOrDefault(currentSequence - 1);
        public int GetAllMissionProgress() => IsFrameDeal ? 0 : missionDataList.Sum(mission => mission.progress);

        public bool IsReadyToStart() =>
            state == ContentEventState.None && (currentSequence == 0 || DataManager.I.GetContentsEventData(GetID()) is not { IsFrameDeal: false });
        public bool IsLastMission() => !IsFrameDeal && missionDataList.Count > 0 && currentSequence == missionDataList.Count;
        public bool IsAchieved() => LastMission is { } mission && (mission.isRewarded || mission.IsAchieved());
        public bool IsEnded() => LastMission is { isRewarded: true } mission && mission.IsAchieved();
        public bool IsCompletedButDidNotReceiveFinalReward() => !isFinalRewarded && IsAchieved();
        public bool IsCompletedState() => isFinalRewarded && IsEnded();
        public bool IsDifferentProgress() => GetCurrentMissionData() is { } mission && mission.progress != (prevMissionData?.progress ?? 0);

        public ContentsEventSequenceData? GetCurrentSequenceData() => GetSequenceData(currentSequence);

        ContentsEventSequenceData? GetSequenceData(int sequence) =>
            IsFrameDeal || DataManager.I.GetContentsEventData(GetID()) is not { } row
                ? null : DataManager.I.GetContentEventSequenceData(row.eventSequenceID, sequence);
    }
}

public sealed partial class PlayerView
{
    public List<PlayerRecord.ContentEventData> ContentEventInfoList => Record.contentEventDataList;
    public PlayerRecord.ContentEventData? GetContentEventInfo(int contentsEventID) => Record.GetContentEventData(contentsEventID);
}

public sealed partial class PlayerNotes
{
    public List<ContentEventHistory> contentEventHistory = [];

    public ContentEventHistory GetOrCreateContentEventHistory(int contentsEventID, long startTimeTick)
    {
        var history = contentEventHistory.Find(entry => entry.contentsEventID == contentsEventID && entry.startTimeTick == startTimeTick);
        if (history is null) contentEventHistory.Add(history = new() { contentsEventID = contentsEventID, startTimeTick = startTimeTick });
        return history;
    }

    /// One run of an event.
    public sealed class ContentEventHistory
    {
        public int contentsEventID;
        public long startTimeTick;
        public bool isShownRewardTooltip, isShownComingSoon;
        public long lastFrameDealForcedShownTick;
        public int shownWinCount;
    }
}
