namespace Fernwick;

/// <summary>The player's events of the seasons, and the parts of pictures and decorations in the gallery.</summary>
public sealed partial class PlayerRecord
{
    const int PartOfPriceForWhoHasAll = 4;

    [Field(2014)] public List<SeasonData> seasonDataList = [];
    [Field(2019)] public List<SeasonCollectionData> seasonCollectionDataList = [];

    /// <summary>The picture that is wrapped once more: see `EncoreRules`. Its run is separate from the one in `seasonDataList`.</summary>
    [Field(2297)] public SeasonData? encore;

    public SeasonData? GetContentEventData(int seasonID) =>
        seasonDataList?.Find(seasonData => seasonData.GetID() == seasonID);

    /// <summary>Begins the event, or a new run of it. The missions and the open parts of the last run stay.</summary>
    public SeasonData CreateContentEventData(int seasonID, ContentsOpenType contentsOpenType, long startTicks)
    {
        var seasonData = GetContentEventData(seasonID);
        if (seasonData is null) (seasonDataList ??= []).Add(seasonData = new());
        (seasonData.ID, seasonData.contentsOpenType) = (seasonID, contentsOpenType);
        (seasonData.startTicks, seasonData.state) = (startTicks, ContentEventState.InProgress);
        seasonData.currentObjectiveCount = 0;
        if (DataManager.I.GetContentsEventData(seasonID) is { IsFrameDeal: false } row)
            seasonData.currentSequence = DataManager.I.GetFirstSequenceNumber(row.eventSequenceID);
        return seasonData;
    }

    public bool HasFrameDeal(int ID, ContentsOpenType contentsOpenType, int order) =>
        seasonDataList?.Exists(seasonData => seasonData.ID == ID && seasonData.contentsOpenType == contentsOpenType
            && seasonData.frameOrderList.Contains(order)) ?? false;

    public SeasonCollectionData? GetSeasonCollectionData(int ID) => seasonCollectionDataList?.Find(collection => collection.ID == ID);

    public SeasonCollectionData CreateSeasonCollectionData(int ID, ContentsOpenType contentsOpenType, SeasonType seasonType, int pictureID)
    {
        var collection = new SeasonCollectionData { ID = ID, contentsOpenType = contentsOpenType, seasonType = seasonType,
            pictureID = pictureID };
        (seasonCollectionDataList ??= []).Add(collection);
        return collection;
    }

    /// <summary>True if the gallery has this part, from any year.</summary>
    public bool HasInGallery(ContentsEventData row, int order) =>
        seasonCollectionDataList?.Exists(collection => collection.frameOrderList.Contains(order) && row.ComesBackAs(collection.ID)) ?? false;

    /// <summary>Opens a part of a picture, in its event and in the gallery.</summary>
    public void OpenFrame(ContentsEventData row, int order)
    {
        GetContentEventData(row.ID)?.frameOrderList.Add(order);
        KeepInGallery(row, order);
    }

    /// <summary>Adds a part of a picture or a decoration to the gallery. With the last part it is shown at the fair, even if the player had put away
    /// the same decoration of another year.</summary>
    public void KeepInGallery(ContentsEventData row, int order)
    {
        FairPlaces.KeepPlaces(this);
        var collection = GetSeasonCollectionData(row.ID)
            ?? CreateSeasonCollectionData(row.ID, row.contentsType, row.seasonType, row.frameDealID);
        var wasFinished = SeasonRules.IsFinished(this, row);
        collection.frameOrderList.Add(order);
        // If this picture is also the encore, unwrap the part there, too.
        if (encore is not null && row.ComesBackAs(encore.ID) && !encore.frameOrderList.Contains(order)) encore.frameOrderList.Add(order);
        if (order == row.PartCount && GetPlaceAtFair(row) < 0) SetPlaceAtFair(row, 0);
        if (wasFinished || !SeasonRules.IsFinished(this, row)) return;
        FairPlaces.PutUpFinished(this, row);
        if (row.IsFrameDeal) NoteFeat(Feat.Picture);
    }

    /// <summary>Returns the place at the fair, which is the same for all years: see `SeasonCollectionData.place`.</summary>
    public int GetPlaceAtFair(ContentsEventData row) =>
        seasonCollectionDataList.Find(collection => collection.place != 0 && row.ComesBackAs(collection.ID))?.place ?? 0;

    /// <summary>Changes the place at the fair. If it stays the same, so do `turn` and `isChosen`.</summary>
    public void SetPlaceAtFair(ContentsEventData row, int place, bool isChosen = false)
    {
        var stays = GetPlaceAtFair(row) == place;
        var turn = stays ? GetTurnAtFair(row) : LastTurnIn(seasonCollectionDataList) + 1;
        isChosen |= stays && IsChosenForFair(row);
        foreach (var collection in seasonCollectionDataList)
            if (row.ComesBackAs(collection.ID)) (collection.place, collection.turn, collection.isChosen) = (place, turn, isChosen);
    }

    /// <summary>True if the player has chosen the thing for the fair. The game puts up other things by itself.</summary>
    public bool IsChosenForFair(ContentsEventData row) =>
        seasonCollectionDataList.Exists(collection => collection.isChosen && row.ComesBackAs(collection.ID));

    /// <summary>Returns a number for the order in which things came to their places at the fair. The lowest has been there longest.</summary>
    public int GetTurnAtFair(ContentsEventData row) =>
        LastTurnIn(seasonCollectionDataList.Where(collection => row.ComesBackAs(collection.ID)));

    static int LastTurnIn(IEnumerable<SeasonCollectionData> collections) =>
        collections.Select(static collection => collection.turn).DefaultIfEmpty().Max();

    /// <summary>A golden frame counts for all years.</summary>
    public bool HasGoldenFrame(ContentsEventData row) =>
        seasonCollectionDataList.Exists(collection => collection.hasGoldenFrame && row.ComesBackAs(collection.ID));

    public int CountGoldenFrames() => seasonCollectionDataList.Count(static collection => collection.hasGoldenFrame);

    /// <summary>Decides which picture the parts of a reward belong to. If no picture lacks as many parts, the reward has coins instead.</summary>
    partial void ChoosePicture(ref GameRewardData reward)
    {
        if (reward.pictureParts == 0) return;
        reward = reward.Clone();
        if (SeasonSales.FindPictureToGive(this, reward.pictureParts, GameTimeManager.UtcNow) is { } picture)
        {
            (reward.pictureID, reward.picturePart) = (picture.ID, SeasonRules.CountParts(this, picture) + reward.pictureParts);
            return;
        }
        reward.pictureID = 0;
        reward.gold += reward.pictureParts * Constants.galleryPartCoinPrice / PartOfPriceForWhoHasAll;
        reward.pictureParts = 0;
    }

    partial void GivePicture(GameRewardData reward, DateTime now)
    {
        if (reward.pictureParts > 0) SeasonSales.GiveParts(this, reward.pictureID, reward.pictureParts, now);
    }

    /// <summary>A run of an event. A decoration has missions, and a picture has parts to open.
    /// For a picture, all members about missions return nothing.</summary>
    public sealed class SeasonData
    {
        [Field(0)] public long startTicks;
        [Field(1)] public ContentsOpenType contentsOpenType;
        [Field(2)] public ContentEventState state;

        /// <summary>Number of the current mission, from 1.</summary>
        [Field(3)] public int currentSequence;

        /// <summary>Levels won during this run.</summary>
        [Field(5)] public int currentObjectiveCount;
        [Field(6)] public bool isFinalRewarded;

        /// <summary>The current mission as the player saw it last.</summary>
        [Field(7)] public MissionData? prevMissionData;
        [Field(8)] public List<MissionData> missionDataList = [];
        [Field(10)] public List<int> frameOrderList = [];
        [Field(11)] public int ID;

        /// <summary>ID of the parts that were chosen for this run of a picture;
        /// 0 in old records, which have the parts that the event's row names.</summary>
        [Field(12)] public int frameDealID;

        /// <summary>Returns the ID of the event. Old records don't have it, but it follows from their type.</summary>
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
            Log.Error("Record", $"Invalid SeasonData. ID : {ID}, ContentsOpenType : {contentsOpenType}");
            return 0;
        }

        bool IsPicture => DataManager.I.GetContentsEventData(GetID()) is { IsFrameDeal: true };

        /// <summary>Returns the numbers of the parts that the player has of the picture or the decoration.</summary>
        public IEnumerable<int> GetParts() => [.. frameOrderList ?? [],
            .. (missionDataList ?? []).Index().Where(static step => step.Item.isRewarded).Select(static step => step.Index + 1)];

        MissionData? LastMission => IsLastMission() ? missionDataList[^1] : null;

        public MissionData? GetCurrentMissionData() => IsPicture ? null : missionDataList.ElementAtOrDefault(currentSequence - 1);
        public int GetAllMissionProgress() => IsPicture ? 0 : missionDataList.Sum(mission => mission.progress);

        public bool IsReadyToStart() =>
            state == ContentEventState.None && (currentSequence == 0 || DataManager.I.GetContentsEventData(GetID()) is not { IsFrameDeal: false });
        public bool IsLastMission() => !IsPicture && missionDataList.Count > 0 && currentSequence == missionDataList.Count;
        public bool IsLastMissionAchieved() => LastMission?.IsAchieved() is true;
        public bool IsAchieved() => LastMission is { } mission && (mission.isRewarded || mission.IsAchieved());
        public bool IsEnded() => LastMission is { isRewarded: true } mission && mission.IsAchieved();
        public bool IsCompletedButDidNotReceiveFinalReward() => !isFinalRewarded && IsAchieved();

        /// <summary>True if a reward is earned, but not collected.</summary>
        public bool HasPrize() =>
            GetCurrentMissionData() is { isRewarded: false } mission && mission.IsAchieved() || IsCompletedButDidNotReceiveFinalReward();
        public bool IsCompletedState() => isFinalRewarded && IsEnded();
        public bool IsDifferentProgress() => GetCurrentMissionData() is { } mission && mission.progress != (prevMissionData?.progress ?? 0);

        public ContentsEventSequenceData? GetCurrentSequenceData() => GetSequenceData(currentSequence);
        public ContentsEventSequenceData? GetNextSequenceData() => GetSequenceData(currentSequence + 1);

        ContentsEventSequenceData? GetSequenceData(int sequence) =>
            IsPicture || DataManager.I.GetContentsEventData(GetID()) is not { } row
                ? null : DataManager.I.GetContentEventSequenceData(row.eventSequenceID, sequence);
    }
}

public sealed partial class PlayerView
{
    public List<PlayerRecord.SeasonData> SeasonDataList => Record.seasonDataList;
    public PlayerRecord.SeasonData? GetContentEventInfo(int seasonID) => Record.GetContentEventData(seasonID);
}

public sealed partial class PlayerNotes
{
    public List<SeasonHistory> seasonHistory = [];
    public bool isToldOfGoldenFrames;

    public SeasonHistory GetOrCreateContentEventHistory(int seasonID, long startTicks)
    {
        var history = seasonHistory.Find(entry => entry.seasonID == seasonID && entry.startTicks == startTicks);
        if (history is null) seasonHistory.Add(history = new() { seasonID = seasonID, startTicks = startTicks });
        return history;
    }

    /// <summary>This computer's notes about one run of an event.</summary>
    public sealed class SeasonHistory
    {
        public int seasonID;
        public long startTicks;
        public bool isShownRewardTooltip, isToldUnfinished;
        public long lastPictureForcedShownTicks;
        public int shownWinCount;
    }
}
