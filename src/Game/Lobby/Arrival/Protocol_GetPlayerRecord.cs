namespace Fernwick;

/// The player comes in: a new record is made, an old one is brought up to date, and a level that broke off is settled.
public sealed class Protocol_GetPlayerRecord : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.GetPlayerRecord;

    public sealed class RequestParam : ASettlingRequestParam
    {
        public int startLevelGroup, startLevel;
        public bool useReleaseLevel;
        public string installedVersion = "", installedTime = "";

        /// A level that broke off counts as lost.
        public bool checkIsPlaying = true;

        /// The level that waits on this computer as the player has left it.
        public InGameStartInfo? waitingLevel;
        public long waitingLevelTicks;
    }

    public sealed class ResponseParam(FairMoment moment) : AResponseParam
    {
        internal FairMoment Moment => moment;
        public PlayerRecord? oldRecord, newRecord;

        /// The level that broke off and counts as lost; 0 for none. It cost a life or a ticket, unless that is none, and a streak.
        public int brokenOffLevel, lostStreak;
        public CurrencyType lostCurrency;

        /// The level goes on: nothing of it is settled yet.
        public bool levelWaits;

        /// It rests until the player has been greeted, and comes back to it.
        internal bool levelRests;

        /// There are more levels since the last version.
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

    /// But for the boosters of a level that broke off.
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
        // Rules know records as they are read: with empty lists for those that are absent.
        var record = Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(new PlayerRecord()))!;
        (record.userID, record.nextMissionUID) = (own.userID, 1);
        (record.levelGroupID, record.level) = (own.startLevelGroup == 0 ? 1 : own.startLevelGroup, own.startLevel == 0 ? 1 : own.startLevel);
        record.lastLifeFillTicks = record.lastTicketFillTicks = record.lastEnergyFillTicks = record.firstClockTicks = now.Ticks;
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

    /// Whether the new version has more levels than the old one.
    static bool UpdateVersion(PlayerRecord record)
    {
        var (old, running) = (record.currentVersion ?? "", GameBuild.ApplicationVersion);
        if (Version.TryParse(old, out var before) && before >= Version.Parse(running)) return false;
        record.currentVersion = running;
        return IsMaxLevelIncreased(old, running);
    }

    static bool IsMaxLevelIncreased(string previousVersion, string newVersion) =>
        previousVersion == "" || DataManager.I.GetVersionData(previousVersion)?.maxLevel < DataManager.I.GetVersionData(newVersion)?.maxLevel;

    // ---- what has changed while the player was away: a fault in one content keeps nobody from the others

    static void RefreshContents(FairMoment moment, PlayerRecord record)
    {
        FairEvents.PassTime(record, moment);
        Try("MergeBoard", () => EpisodeRules.RefreshMergeBoard(record));
        Try("CustomReward", () => CustomRewardRules.CheckGetCustomReward(record));
    }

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

    // ---- a level that broke off

    /// One that waits goes on, and is settled at its end. After some hours, or on a new day, it lets the fair go first.
    static void SettleLevel(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var isBrokenOff = record.isPlaying && own.checkIsPlaying;
        var waiting = isBrokenOff && own.waitingLevel?.levelCategoryID == record.lastPlayedLevelCategoryID ? own.waitingLevel : null;
        if (waiting?.IsStillNext(record) is true)
        {
            // Another one, left here before the player went on at another computer, takes no time of this one's.
            record.MakeUpForLevel(own.waitingLevelTicks);
            response.levelRests = DailyGreeting.WasAway(record, response.Moment.Now);
            response.levelWaits = !response.levelRests;
            if (response.levelWaits) return;
            // What has yet to come onto the board comes when it goes on.
            own.unusedPrePlayBoosterTypes = null;
            own.SettleBoosters(record);
            record.isPlaying = false;
            return;
        }
        own.SettleBoosters(record);
        // Nobody loses because an arena or a carnival has ended while its level waited.
        if (isBrokenOff && (own.isUntouched || waiting is not null)) own.ReturnPrice(record);
        else if (isBrokenOff) LoseLevel(own, response, record);
        record.isPlaying = false;
    }

    static void LoseLevel(RequestParam own, ResponseParam response, PlayerRecord record)
    {
        var category = record.lastPlayedLevelCategoryID == 0 ? LevelCategory.Main : record.lastPlayedLevelCategoryID;
        (response.brokenOffLevel, response.lostCurrency, response.lostStreak) =
            (record.level, own.paidCurrency, record.GetStreakAtStake(category));
        DifficultyRules.ClearFiredRules(record.GetUserPlayData(category));
        DifficultyRules.LoseLevel(record, category, DifficultyRules.GetTemplate(DifficultyRules.GetCurrentSequence(record)));
    }

    /// Who comes back after long losing finds it easier.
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
