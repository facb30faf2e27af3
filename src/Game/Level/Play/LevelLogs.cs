using System.Globalization;

namespace Fernwick;

/// How levels ended, for those who make them.
public static partial class MainAssetCommon
{
    static void SaveLastStartInfo(InGameStartInfo info) => UserLocalInfoManager.I?.SetObject(LocalSaveManager.Key.LASTSTARTINFO, info);
    static InGameStartInfo? LoadLastStartInfo() => UserLocalInfoManager.I?.GetObject<InGameStartInfo>(LocalSaveManager.Key.LASTSTARTINFO);
    static void DeleteLastStartInfo() => UserLocalInfoManager.I?.DeleteKey(LocalSaveManager.Key.LASTSTARTINFO);

    /// What can be told only while the board stands; none if that fails.
    internal static PlayData? MakeEndInGameLog(InGameManager level, ResultID resultID, InGameFailType failType)
    {
        PlayData? log = null;
        if (IsLogged) TryLog(() => Describe("SendEndInGameLog", level.StartInfo, resultID, failType), () => log = new()
        {
            levelPlay = MakePlayData_LevelPlay(level, resultID, failType),
            movesProgressStatus = level.Logic.MoveProgressStatusUnitList.ConvertAll(static unit => new PlayData.MoveProgressStatusUnit
            {
                move = unit.move, blockerScore = unit.blockerScore, adjustedBlockerScore = unit.blockerScorePowerUpAdjusted, targetBlockerScore = unit.targetBlockerScore,
                tryDifficultyID = unit.tryDifficultyID,
            }),
        });
        return log;
    }

    /// Once the record is settled. The player before the end knows how many tries it took.
    internal static void TrySendEndInGameLog(PlayData? made, ServerUserInfo? before, InGameStartInfo info, ResultID resultID, InGameFailType failType)
    {
        if (made?.levelPlay is not { } play) return;
        play.tryCount = (before?.GetLoseStreakCount(info.levelCategoryID) ?? 0) + 1;
        SendLevelLog("SendEndInGameLog", play, made.movesProgressStatus, info, resultID, failType);
    }

    /// A level that goes on was lost for a moment.
    public static void SendContinueLog(InGameManager level) => TrySendEndInGameLog(
        MakeEndInGameLog(level, ResultID.Fail, InGameFailType.NormalFail), Global.ServerUserInfo, level.StartInfo, ResultID.Fail, InGameFailType.NormalFail);

    /// Of a level that the last end of the game broke off, only its start is known.
    public static void SendBrokenOffLevelLog(ServerUserData record)
    {
        if (LoadLastStartInfo() is not { } info) return;
        DeleteLastStartInfo();
        var before = new ServerUserInfo();
        before.SetInfo(record);
        var play = MakePlayData_LevelPlay(info, ResultID.Fail, InGameFailType.SessionFail);
        (play.tryCount, play.remainCount_moves, play.cleanTry) = (before.GetLoseStreakCount(info.levelCategoryID) + 1, -1, BeganWithoutHelp(info) ? 1 : 0);
        SendLevelLog("SendEndInGameLog_SessionFail", play, [], info, ResultID.Fail, InGameFailType.SessionFail);
    }

    static void SendLevelLog(string name, PlayData.LevelPlay play, List<PlayData.MoveProgressStatusUnit> moves, InGameStartInfo info, ResultID resultID, InGameFailType failType)
    {
        TrySendLog(LogEventType.LevelPlay, () => Describe(name, info, resultID, failType), log =>
        {
            AddStreaks(play, info.levelCategoryID);
            (log.levelPlay, log.movesProgressStatus) = (play, moves);
        });
        if (play.madePurchase > 0) Global.ChangeUserInfo(static user => user.madePurchaseCountBeforeEndInGame = 0);
        FirebaseManager.I?.LogLevelEnd(info, resultID, failType);
    }

    static string Describe(string name, InGameStartInfo info, ResultID resultID, InGameFailType failType) =>
        $"{name} Exception\nreleaseLevelGroupID : {info.releaseLevelGroupID}\nreleaseLevel : {info.releaseLevel}\nfileLevelGroupID : {info.fileLevelGroupID}\nfileLevelID : {info.fileLevelID}\n"
        + $"resultID_ : {resultID}\nfailType_ : {failType}";

    // ---- the parts of a log

    static PlayData.LevelPlay MakePlayData_LevelPlay(InGameStartInfo info, ResultID resultID, InGameFailType failType)
    {
        var (sequence, video) = (DataManager.I.GetTryDifficultySequenceData(info.fileLevelGroupID, info.fileLevelID), Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType);
        return new()
        {
            playEndTimestamp = Common.GetLogTimestamp(GameTimeManager.UtcNow), tryResult = $"{resultID}", failType = $"{failType}",
            releaseGroupID = info.releaseLevelGroupID, releaseLevelID = info.releaseLevel, fileGroupID = info.fileLevelGroupID, fileLevelID = info.fileLevelID,
            difficulty_tryDifficultyIndex = info.tryDifficultyIndex, difficulty_tryDifficultyID = info.dynamicDifficultyID != 0 ? info.dynamicDifficultyID : info.tryDifficultyID,
            difficulty_displayDifficultyType = sequence is null ? 0 : DataManager.I.FindDisplayDifficultyData(sequence.displayDifficultyType)?.ID ?? 0,
            targetTryCount = sequence?.targetTryCount ?? 0, difficulty_endValue = DataManager.I.GetDynamicDifficultyData(info.dynamicDifficultyID)?.endValue.ToString(CultureInfo.InvariantCulture) ?? "",
            consumeCount_preplayBooster1 = CountOwn(PrePlayBoosterType.Line), consumeCount_preplayBooster2 = CountOwn(PrePlayBoosterType.Area),
            consumeCount_preplayBooster3 = CountOwn(PrePlayBoosterType.Color), consumeIndex_rewardedVideoBooster = (int)video,
            madePurchase = Global.UserInfo?.madePurchaseCountBeforeEndInGame ?? 0, skillID = info.inGameSkillID,
            levelCategory = info.levelCategoryID, categoryStageID = info.categoryStage, categoryLevelID = info.LevelOfCategory, levelCategoryRound = info.levelCategoryUID,
        };

        // Without the one that a film has brought.
        int CountOwn(PrePlayBoosterType type) => Math.Max(0, info.GetPrePlayBoosterCount(type) - (type == video ? 1 : 0));
    }

    static bool BeganWithoutHelp(InGameStartInfo info) =>
        info is { winStreakDataID: 0, winStreakPrePlayBoosterInfos: null or [] } && Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType == PrePlayBoosterType.None;

    static PlayData.LevelPlay MakePlayData_LevelPlay(InGameManager level, ResultID resultID, InGameFailType failType)
    {
        var (info, goals, logic) = (level.StartInfo, level.GoalManager, level.Logic);
        var play = MakePlayData_LevelPlay(info, resultID, failType);
        (play.playStartTimestamp, play.playTime) = (Common.GetLogTimestamp(logic.PlayStartDateTime), (int)(GameTimeManager.UtcNow - logic.PlayStartDateTime).TotalSeconds);
        play.uniqueLevelID = level.LevelData_Brief.UID ?? "";
        (play.consumeCount_ingameBooster1, play.consumeCount_ingameBooster2) = (CountUsed(1), CountUsed(2));
        (play.consumeCount_ingameBooster3, play.consumeCount_ingameBooster4) = (CountUsed(3), CountUsed(4));
        (play.consumeCount_continue, play.continueExtraMoves, play.continueType) = (goals.ContinueCount, goals.LastAddedMoveChance, goals.LastContinueType);
        play.cleanTry = BeganWithoutHelp(info) && goals.ContinueCount == 0 && play is
        {
            consumeCount_preplayBooster1: 0, consumeCount_preplayBooster2: 0, consumeCount_preplayBooster3: 0,
            consumeCount_ingameBooster1: 0, consumeCount_ingameBooster2: 0, consumeCount_ingameBooster3: 0, consumeCount_ingameBooster4: 0,
        } ? 1 : 0;
        (play.consumeCount_moves, play.remainCount_moves) = (goals.ElapsedMoveCount, resultID == ResultID.Fail && failType != InGameFailType.NormalFail ? -1 : goals.MoveCount);
        (play.start_blockerScore, play.end_blockerScore) = (goals.StartBlockerScore, logic.CalcRemainBlockerScore());
        play.scoreClear = resultID == ResultID.Clear ? Percent(goals.MoveCount, goals.StartMoveCount) : -1;
        play.scoreFail = resultID == ResultID.Fail ? Percent(play.end_blockerScore, goals.StartBlockerScore) : -1;
        play.difficulty_targetEndMoves = logic.NormalizedDynamicDifficultyData?.Moves.FirstOrDefault(static move => move.blockerScore <= 0).remainMove ?? 0;
        AddPowerUps(play, level.MissionManager);
        return play;

        int CountUsed(int boosterID) => info.GetBoosterCount(boosterID) - level.BoosterManager.GetBoosterCount(boosterID);
        static int Percent(int part, int whole) => whole == 0 ? 0 : part * 100 / whole;
    }

    static void AddPowerUps(PlayData.LevelPlay play, InGameMissionManager missions)
    {
        missions.GetGeneratedPowerUpInfo(out var ids, out var counts);
        for (var i = 0; i < ids.Length; i++)
        {
            if (Common.IsPowerUpID_Line(ids[i])) play.generatePowerUpCount_LB += counts[i];
            else if (Common.IsPowerUpID_Area(ids[i])) play.generatePowerUpCount_AB += counts[i];
            else if (Common.IsPowerUpID_Color(ids[i])) play.generatePowerUpCount_CC += counts[i];
        }
    }

    /// As they are after the level.
    static void AddStreaks(PlayData.LevelPlay play, int category)
    {
        if (Global.ServerUserInfo is not { } player) return;
        (play.end_clearStreakScore, play.end_hardClearStreakScore, play.end_failStreakScore) =
            (player.GetWinStreakScore(category), player.GetHardClearStreakScore(category), player.GetLoseStreakScore(category));
        (play.end_clearStreakCount, play.end_failStreakCount) = (player.GetWinStreakCount(category), player.GetLoseStreakCount(category));
        (play.end_clearStreakID, play.end_hardClearStreakID, play.end_failStreakID) = (player.GetClearStreakID(category), player.GetHardClearStreakID(category), player.GetFailStreakID(category));
        (play.end_purchaseAbsoluteLogicID, play.end_accessTimeAbsolutLogicID) = (player.GetAbsolutLogicPurchaseID(category), player.GetAbsolutLogicAccessTimeID(category));
    }
}
