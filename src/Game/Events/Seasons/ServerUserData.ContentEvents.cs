namespace Fernwick;

/// Events of a season, and the frames that the player has filled in them.
public sealed partial class ServerUserData
{
    public ContentEventData? GetContentEventData(int contentsEventID) => contentEventDataList?.Find(contentEvent => contentEvent.GetID() == contentsEventID);

    /// Begins the event, or an earlier run of it anew. Its missions and deals stay.
    public ContentEventData CreateContentEventData(int contentsEventID, ContentsOpenType contentsOpenType, long startTimeTick)
    {
        var contentEvent = GetContentEventData(contentsEventID);
        if (contentEvent is null) (contentEventDataList ??= []).Add(contentEvent = new());
        (contentEvent.ID, contentEvent.contentsOpenType) = (contentsEventID, contentsOpenType);
        (contentEvent.startTick, contentEvent.state) = (startTimeTick, ContentEventState.InProgress);
        if (ContentsEventManager.IsDecorationEvent(contentsEventID))
            contentEvent.currentSequence = DataManager.I.GetFirstSequenceNumber(DataManager.I.GetContentsEventData(contentsEventID)!.eventSequenceID);
        return contentEvent;
    }

    public bool HasFrameDeal(int ID, ContentsOpenType contentsOpenType, int order) =>
        contentEventDataList?.Exists(contentEvent => contentEvent.ID == ID && contentEvent.contentsOpenType == contentsOpenType && contentEvent.frameDealOrderList.Contains(order)) ?? false;

    public SeasonCollectionData? GetSeasonCollectionData(int ID) => seasonCollectionDataList?.Find(collection => collection.ID == ID);

    public SeasonCollectionData CreateSeasonCollectionData(int ID, ContentsOpenType contentsOpenType, SeasonType seasonType, int frameDealID)
    {
        var collection = new SeasonCollectionData { ID = ID, contentsOpenType = contentsOpenType, seasonType = seasonType, frameDealID = frameDealID };
        (seasonCollectionDataList ??= []).Add(collection);
        return collection;
    }

    public sealed class ContentEventData : AContentEvent<MissionData>
    {
        [FireStoreField(7)] public MissionData? prevMissionData;
        [FireStoreField(8)] public List<MissionData> missionDataList = [];

        private protected override List<MissionData> Missions => missionDataList;

        /// Old records lack the ID of their event; its type tells it.
        public override int GetID() => ID != 0 ? ID : contentsOpenType switch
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

        public MissionData? GetCurrentMissionData() => CurrentMission;
        public bool IsEnded() => IsLastMission() && GetCurrentMissionData()!.IsAchieved();

        public ContentsEventSequenceData? GetCurrentSequenceData() => GetSequenceData(currentSequence);
        public ContentsEventSequenceData? GetNextSequenceData() => GetSequenceData(currentSequence + 1);

        ContentsEventSequenceData? GetSequenceData(int sequence) =>
            IsFrameDeal || DataManager.I.GetContentsEventData(GetID()) is not { } row ? null : DataManager.I.GetContentEventSequenceData(row.eventSequenceID, sequence);
    }
}
