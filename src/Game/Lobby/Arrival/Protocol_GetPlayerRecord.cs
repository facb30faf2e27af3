namespace Fernwick;

/// <summary>Makes the record of a new player, or brings an old one up to date.
/// Also settles a level that was interrupted by the end of the game.</summary>
public sealed class Protocol_GetPlayerRecord : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetPlayerRecord;

    public sealed class RequestParam : ASettlingRequestParam
    {
        public int startLevelGroup, startLevel;
        public bool useReleaseLevel;
        public string installedVersion = "", installedTime = "";

        /// <summary>True if an interrupted level counts as lost.</summary>
        public bool checkIsPlaying = true;

        /// <summary>The interrupted level whose snapshot this computer has kept, and how long it was played, in ticks. Null for none.</summary>
        public InGameStartInfo? waitingLevel;
        public long waitingLevelTicks;
    }

    public sealed class ResponseParam(FairMoment moment) : AResponseParam
    {
        internal FairMoment Moment => moment;
        public PlayerRecord? oldRecord, newRecord;

        /// <summary>`brokenOffLevel`: number of the interrupted level that counts as lost, as the player saw it; 0 for none. `lostStreak`: the
        /// winning streak that was lost with it. `lostCurrency`: the currency that the player had paid for it.</summary>
        public int brokenOffLevel, lostStreak;
        public CurrencyType lostCurrency;

        /// <summary>True if the interrupted level goes on at once. It is settled at its end.</summary>
        public bool levelWaits;

        /// <summary>True if the interrupted level waits until the player comes back to it from the fair.</summary>
        internal bool levelRests;

        /// <summary>True if this version has more levels than the last one that the player has used.</summary>
        public bool changedMaxLevel;
    }

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        var own = (RequestParam)request;
        var oldRecord = record?.Clone();
        record ??= MakeRecord(own, now);
        var response = new ResponseParam(new(now, record.level)) { oldRecord = oldRecord };
        record.useReleaseLevel = own.useReleaseLevel;
        FillWhatIsMissing(own, record, now);
        response.changedMaxLevel = UpdateVersion(record);
        RefreshContents(response.Moment, record);
        SettleLevel(own, response, record);
        EaseAfterAbsence(record, now);
        record.UpdateOpenContents(record.level);
        response.newRecord = record;
        return response;
    }

    /// <summary>True only if the record loses boosters that were used in an interrupted level.</summary>
    protected override bool IsDeed(ARequestParam request, AResponseParam response) =>
        ((RequestParam)request).usedBoosterIDs is { Length: > 0 } && !((ResponseParam)response).levelWaits;

    protected override void KeepNotes(ARequestParam request, AResponseParam response)
    {
        if (((ResponseParam)response).levelRests) RestingLevel.LayDown();
        else if (!((ResponseParam)response).levelWaits) ((RequestParam)request).ForgetUsedBoosters();
        ((ResponseParam)response).Moment.Keep();
    }

    // ---- a new player

    static PlayerRecord MakeRecord(RequestParam own, DateTime now)
    {
        var constants = ConstDataManager.I.Data;
        // Rules expect records as they are read from a save: with an empty list wherever one is absent.
        var record = Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(new PlayerRecord()))!;
        (record.userID, record.nextMissionUID) = (own.userID, 1);
        (record.levelGroupID, record.level) = (own.startLevelGroup == 0 ? 1 : own.startLevelGroup, own.startLevel == 0 ? 1 : own.startLevel);
        record.lastLifeFillTicks = record.lastTicketFillTicks = record.lastEnergyFillTicks = now.Ticks;
        record.firstClockTicks = record.lastClockTicks = now.Ticks;
        LevelFare.Life.Add(record, constants.initLifeCount);
        record.AddCoin_Rewarded(constants.initCoinCount);
        LevelFare.Ticket.Add(record, constants.initTicketCount);
        record.AddEnergy_Rewarded(constants.initEnergyCount);
        ReadOnlySpan<int> boosters = [constants.initBoosterCount_1, constants.initBoosterCount_2, constants.initBoosterCount_3,
            constants.initBoosterCount_4];
        for (var i = 0; i < boosters.Length; i++) record.rewardedUserAssetData.AddBoosterCount(i + 1, boosters[i]);
        record.rewardedUserAssetData.AddPrePlayBoosterCount(PrePlayBoosterType.Line, constants.initPrePlayBoosterCount_Line);
        record.rewardedUserAssetData.AddPrePlayBoosterCount(PrePlayBoosterType.Area, constants.initPrePlayBoosterCount_Area);
        record.rewardedUserAssetData.AddPrePlayBoosterCount(PrePlayBoosterType.Color, constants.initPrePlayBoosterCount_Color);

        PocketMoney.Give(record, now);
        FairEvents.Welcome(record, now);
        return record;
    }

    static void FillWhatIsMissing(RequestParam own, PlayerRecord record, DateTime now)
    {
        if (string.IsNullOrEmpty(record.userUID)) record.userUID = PlayerRecord.MakeUserUID(own.userID, now);
        if (string.IsNullOrEmpty(record.levelPlayUID)) record.levelPlayUID = PlayerRecord.MakeLevelPlayUID(now);
        if (string.IsNullOrEmpty(record.firstAppOpenTime))
            record.firstAppOpenTime = Formats.GetLogTimestamp(now.AddSeconds(-World.Current.Clock.RealNow));
        if (string.IsNullOrEmpty(record.installedVersion))
            record.installedVersion = own.installedVersion == "" ? GameBuild.ApplicationVersion : own.installedVersion;
        if (record.contests.installedTicks is 0 or -1)
            record.contests.installedTicks = Formats.TryParseGeneralTime(own.installedTime, out var installed) ? installed.Ticks : now.Ticks;
        if (string.IsNullOrEmpty(record.firstDeviceUniqueID))
        {
            record.firstDeviceUniqueID = PlatformData.GetDeviceUniqueIdentifier();
            record.firstDeviceUniqueIDWithTime = $"{record.firstDeviceUniqueID}_{now.Ticks}";
        }
        record.userSkillData ??= new();
        record.purchasedUserAssetData ??= new();
        record.rewardedUserAssetData ??= new();
        record.basicMissionData ??= new();
        record.customRewardData ??= new();
    }

    /// <summary>Notes the running version in the record. Returns true if it has more levels than the one before.</summary>
    static bool UpdateVersion(PlayerRecord record)
    {
        var (old, running) = (record.currentVersion ?? "", GameBuild.ApplicationVersion);
        if (Version.TryParse(old, out var before) && before >= Version.Parse(running)) return false;
        record.currentVersion = running;
        return IsMaxLevelIncreased(old, running);
    }

    static bool IsMaxLevelIncreased(string previousVersion, string newVersion) =>
        previousVersion == "" || DataManager.I.GetVersionData(previousVersion)?.maxLevel < DataManager.I.GetVersionData(newVersion)?.maxLevel;

    // ---- contents that time has changed

    static void RefreshContents(FairMoment moment, PlayerRecord record)
    {
        FairEvents.PassTime(record, moment);
        Try("MergeBoard", () => EpisodeRules.RefreshMergeBoard(record));
        Try("CustomReward", () => CustomRewardRules.CheckGetCustomReward(record));
    }

    /// <summary>Logs an error of one content, so that the others still work.</summary>
    static void Try(string name, Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            Log.Error("Protocol", $"{name} failed.", e);
        }
    }

    // ---- an interrupted level

    /// <summary>Settles the interrupted level. If this computer has kept its board, the level goes on at once, or rests if the player was away for
    /// some hours or since another day. It also rests if it was won elsewhere, or if its event is over:
    /// `SettleRestingLevels` then gives back its price.</summary>
    static void SettleLevel(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var isBrokenOff = record.isPlaying && own.checkIsPlaying;
        if (isBrokenOff && own.waitingLevel is { } waiting)
        {
            var isNext = waiting.IsStillNext(record);
            // Count the time in this level that no protocol has counted.
            if (isNext) record.CountMissedTime(own.waitingLevelTicks);
            response.levelWaits = isNext && !DailyGreeting.WasAway(record, response.Moment.Now);
            response.levelRests = !response.levelWaits;
            if (response.levelWaits) return;
            // Don't give back power-ups that are not on the board yet: they come onto the board when the level goes on.
            own.unusedPrePlayBoosterTypes = null;
        }
        own.SettleBoosters(record);
        if (isBrokenOff && !response.levelRests)
        {
            if (own.isUntouched) own.ReturnPrice(record);
            else LoseLevel(own, response, record);
        }
        record.isPlaying = false;
    }

    static void LoseLevel(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var category = record.lastPlayedLevelCategoryID == 0 ? LevelCategory.Main : record.lastPlayedLevelCategoryID;
        // The arena or the carnival may have ended since.
        var before = response.oldRecord!;
        var shownLevel = category switch
        {
            LevelCategory.AllStarArena => before.allStarArenaPlayData?.currRound ?? 1,
            LevelCategory.GrandCarnival => before.grandCarnivalPlayData?.currLevel ?? 1,
            _ => before.level,
        };
        (response.brokenOffLevel, response.lostCurrency, response.lostStreak) = (shownLevel, own.paidCurrency, record.GetStreakAtStake(category));
        DifficultyRules.ClearFiredRules(record.GetUserPlayData(category));
        DifficultyRules.LoseLevel(record, category, DifficultyRules.GetTemplate(DifficultyRules.GetCurrentSequence(record)));
    }

    /// <summary>Makes levels easier for players who come back some hours after losses.</summary>
    static void EaseAfterAbsence(PlayerRecord record, DateTime now)
    {
        var play = record.GetUserPlayData(LevelCategory.Main);
        if (play.loseStreakCount < 1 || record.lastSaveTicks <= 0) return;
        var hours = (float)(now - GameTimeManager.At(record.lastSaveTicks)).TotalHours;
        play.accessTimeDiff = (int)hours;
        if (DataManager.I.FindAccessTimeDiffData(hours) is not { } row) return;
        DifficultyRules.EaseBy(record, LevelCategory.Main, row.decreaseDifficulty);
        if (row.applyAdditiveLevel > 0) (record.accessTimeDiffDataID, record.remainAccessTimeDiffDataApplyCount) = (row.ID, row.applyAdditiveLevel);
        play.absoluteLogicAccessTimeID = row.ID;
    }
}
