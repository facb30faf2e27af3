namespace Fernwick;

/// <summary>Begins a level: takes its price and the power-ups that the player takes along, and chooses how hard this try is.</summary>
public sealed class Protocol_StartInGame : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.StartInGame;

    public sealed class RequestParam : ARequestParam
    {
        /// <summary>When the player was offered the level, in UTC ticks. Unlimited lives that were active then still count.</summary>
        public long popupOpenTicks;
        public int levelCategoryID;
        public CurrencyType consumeCurrencyType;
        public int releaseLevelGroupID, releaseLevel, fileLevelGroupID, fileLevel;
        public PrePlayBoosterType[] consumePrePlayBoosterTypes = [];
        public int[] consumePrePlayBoosterCounts = [];
        public TimeBasedItemType[] timeBasedItemTypes = [];

        /// <summary>True for automatic players, who pay nothing.</summary>
        public bool autoMode;
    }

    public sealed class ResponseParam : AResponseParam
    {
        /// <summary>Power-ups that the player takes along; null if the level allows none.</summary>
        public PrePlayBoosterType[]? inGamePrePlayBoosterTypes;
        public int[]? inGamePrePlayBoosterCounts;
        public int winStreakDataID;
        public int tryDifficultyID, tryDifficultyIndex, dynamicDifficultyID;
        public CurrencyType consumedCurrencyType;
        public bool isConsumed;
        public PrePlayBoosterType videoRewardedPrePlayBoosterType;

        /// <summary>Power-ups that were taken from the player. They are given back if the game ends before they lie on the board.</summary>
        internal readonly UsedBoosterInfo paidBoosters = new();
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        var response = new ResponseParam { consumedCurrencyType = own.consumeCurrencyType };
        // After the end of the arena, a round would cost a life and bring nothing.
        if (own.levelCategoryID == LevelCategory.AllStarArena && record!.IsAllStarArenaTimeFinished())
            return new ResponseParam { errorCode = ProtocolErrorCode.OtherRun };
        if (LevelPrice.IsConsumeCurrency(own.levelCategoryID, record!.useReleaseLevel, record.levelGroupID, record.level)
            && !Pay(own, response, record, now)) return response;
        record.CreditRemaining();
        (record.isPlaying, record.levelTicks) = (true, 0);
        record.lastPlayedLevelCategoryID = own.levelCategoryID;

        var sequence = DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel);
        if (sequence is not { prePlayBoosterMoveCount: < 0 })
        {
            TakeBoosters(own, response, record);
            if (DataManager.I.GetLevelCategoryData(own.levelCategoryID) is { useWinningStreak: true })
                response.winStreakDataID = DataManager.I.GetWinStreakDataByStreakCount(record.GetWinStreakCountForData(own.levelCategoryID))?.ID ?? 0;
        }
        ChooseDifficulty(own.levelCategoryID, DifficultyRules.GetTemplate(sequence), response, record);
        if (record.IsOpenContents(ContentsOpenType.ForestLeague)) record.contests.UpdateLastLeaguePlayState();
        response.record = record;
        return response;
    }

    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        LevelNotes.ForgetWaitingLevel();
        var started = (ResponseParam)response;
        LevelNotes.SaveBegunLevel(new()
        {
            paidCurrency = started.isConsumed ? started.consumedCurrencyType : CurrencyType.None,
            isUntouched = true,
        });
        var paid = started.paidBoosters.unusedPrePlayBoosterInfoList;
        if (paid.Count == 0) return;
        var notes = LevelNotes.LoadUsedBoosterInfo();
        foreach (var booster in paid) notes.AddUnusedPrePlayBoosterCount(booster.prePlayBoosterType, booster.count);
        LevelNotes.SaveUsedBoosterInfo(notes);
    }

    static bool Pay(RequestParam own, ResponseParam response, PlayerRecord record, DateTime now)
    {
        if (LevelFare.Of(own.consumeCurrencyType) is not { } fare) return true;
        if (fare.NotEnough(record, own.popupOpenTicks)) return Refuse(response, fare.NotEnoughCode);
        fare.BeginToWait(record, now);
        response.isConsumed = !own.autoMode && !record.IsActivatedTimeBasedItem(fare.Unlimited, own.popupOpenTicks);
        if (response.isConsumed) fare.Consume(record, 1);
        return true;
    }

    static bool Refuse(ResponseParam response, ProtocolErrorCode code)
    {
        response.errorCode = code;
        return false;
    }

    /// <summary>Takes the chosen power-ups from the player: free ones first, then those for videos, then the others.</summary>
    static void TakeBoosters(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        for (var i = 0; i < own.consumePrePlayBoosterTypes.Length; i++)
        {
            var (type, count) = (own.consumePrePlayBoosterTypes[i], own.consumePrePlayBoosterCounts[i]);
            if (count <= 0 || own.timeBasedItemTypes.Contains(type.ToTimeBasedType())) continue;
            var owned = record.GetFreePrePlayBoosterCount(type) + record.GetVideoRewardedPrePlayBoosterCount(type)
                + record.GetPrePlayBoosterCount(type);
            response.paidBoosters.AddUnusedPrePlayBoosterCount(type, Math.Min(count, owned));
            if (record.ConsumeFreePrePlayBoosterData(type)) count--;
            if (count > 0 && record.ConsumeVideoRewardedPrePlayBoosterData(type))
            {
                count--;
                response.videoRewardedPrePlayBoosterType = type;
            }
            if (count > 0) record.ConsumePrePlayBoosterCount(type, count);
        }
        response.inGamePrePlayBoosterTypes = [.. own.consumePrePlayBoosterTypes];
        response.inGamePrePlayBoosterCounts = [.. own.consumePrePlayBoosterCounts];
    }

    static void ChooseDifficulty(int category, DifficultySequenceTemplateData? template, ResponseParam response, PlayerRecord record)
    {
        var play = record.GetUserPlayData(category);
        var index = template?.FindNearest(play.tryDifficultySignedIndex) ?? 0;
        (response.tryDifficultyID, response.dynamicDifficultyID) = DifficultyRules.GetDifficultyAt(template, index);
        if (play.tryDifficultySignedIndex > 0) play.tryDifficultySignedIndex = index;
        response.tryDifficultyIndex = play.tryDifficultySignedIndex;
    }
}
