using System.Globalization;
using Key = Fernwick.LocalSaveManager.Key;

namespace Fernwick;

/// <summary>The end of a level, for play logs. It is noted while the board still exists, and sent once the result is settled.</summary>
public sealed record LevelEnd(InGameStartInfo StartInfo, ResultID ResultID, InGameFailType FailType)
{
    public PlayData.LevelPlay Play { get; set; } = new();
    public List<PlayData.MoveProgressStatusUnit> Moves { get; set; } = [];
}

/// <summary>The play logs about levels.</summary>
public static class LevelLogs
{
    /// <summary>Returns null if play logs are switched off.</summary>
    internal static LevelEnd? NoteLevelEnd(InGameManager level, ResultID resultID, InGameFailType failType)
    {
        if (!PlayLogs.IsLogged) return null;
        var end = new LevelEnd(level.StartInfo, resultID, failType);
        PlayLogs.TryLog(() => Describe(end), () =>
        {
            end.Play = MakePlayData_LevelPlay(end);
            AddWhatBoardTells(end, level);
            end.Moves = level.Logic.Difficulty.MoveProgressStatusUnitList.ConvertAll(static unit => new PlayData.MoveProgressStatusUnit
            {
                move = unit.move, blockerScore = unit.blockerScore, adjustedBlockerScore = unit.blockerScorePowerUpAdjusted,
                targetBlockerScore = unit.targetBlockerScore, tryDifficultyID = unit.tryDifficultyID,
            });
        });
        return end;
    }

    /// <summary>`before`: the player before the result was settled, whose record still has the number of tries.</summary>
    internal static void TrySendEndInGameLog(LevelEnd? end, PlayerView? before)
    {
        if (end is null) return;
        var (info, play) = (end.StartInfo, end.Play);
        play.tryCount = (before?.GetUserPlayData(info.levelCategoryID).loseStreakCount ?? 0) + 1;
        PlayLogs.TrySendLog(LogEventType.LevelPlay, () => Describe(end), log =>
        {
            AddStreaks(play, info.levelCategoryID);
            (log.levelPlay, log.movesProgressStatus) = (play, end.Moves);
        });
        if (play.madePurchase > 0) Global.ChangeNotes(static notes => notes.madePurchaseCountBeforeEndInGame = 0);
        Analytics.I?.LogLevelEnd(end);
    }

    /// <summary>Called when the player continues: logs the loss before it.</summary>
    internal static void SendContinueLog(InGameManager level) =>
        TrySendEndInGameLog(NoteLevelEnd(level, ResultID.Fail, InGameFailType.NormalFail), Global.Player);

    static string Describe(LevelEnd end) => $"""
        {(end.FailType == InGameFailType.SessionFail ? "SendEndInGameLog_SessionFail" : "SendEndInGameLog")} Exception
        releaseLevelGroupID : {end.StartInfo.releaseLevelGroupID}
        releaseLevel : {end.StartInfo.releaseLevel}
        fileLevelGroupID : {end.StartInfo.fileLevelGroupID}
        fileLevelID : {end.StartInfo.fileLevelID}
        resultID_ : {end.ResultID}
        failType_ : {end.FailType}
        """;

    // ---- levels that were interrupted by the end of the game: only their start is known

    internal static void SaveLastStartInfo(InGameStartInfo info) => NotesKeeper.I?.SetObject(Key.LastStartInfo, info);

    public static void TrySendEndInGameLog_SessionFail(PlayerRecord before)
    {
        if (NotesKeeper.I.GetObject<InGameStartInfo>(Key.LastStartInfo) is not { } info) return;
        NotesKeeper.I.DeleteKey(Key.LastStartInfo);
        var (end, player) = (new LevelEnd(info, ResultID.Fail, InGameFailType.SessionFail), new PlayerView());
        player.SetInfo(before);
        end.Play = MakePlayData_LevelPlay(end);
        (end.Play.remainCount_moves, end.Play.cleanTry) = (-1, BeganWithoutHelp(info) ? 1 : 0);
        TrySendEndInGameLog(end, player);
    }

    // ---- the parts of a log

    static PlayData.LevelPlay MakePlayData_LevelPlay(LevelEnd end)
    {
        var (info, data, video) = (end.StartInfo, DataManager.I, Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType);
        var sequence = data.GetTryDifficultySequenceData(info.fileLevelGroupID, info.fileLevelID);
        return new()
        {
            playEndTimestamp = Formats.GetLogTimestamp(GameTimeManager.UtcNow), tryResult = $"{end.ResultID}", failType = $"{end.FailType}",
            releaseGroupID = info.releaseLevelGroupID, releaseLevelID = info.releaseLevel,
            fileGroupID = info.fileLevelGroupID, fileLevelID = info.fileLevelID,
            difficulty_tryDifficultyIndex = info.tryDifficultyIndex,
            difficulty_tryDifficultyID = info.dynamicDifficultyID != 0 ? info.dynamicDifficultyID : info.tryDifficultyID,
            difficulty_displayDifficultyType = sequence is null ? 0 : data.FindDisplayDifficultyData(sequence.displayDifficultyType)?.ID ?? 0,
            difficulty_endValue = data.GetDynamicDifficultyData(info.dynamicDifficultyID)?.endValue.ToString(CultureInfo.InvariantCulture) ?? "",
            targetTryCount = sequence?.targetTryCount ?? 0,
            consumeCount_preplayBooster1 = CountOwn(PrePlayBoosterType.Line), consumeCount_preplayBooster2 = CountOwn(PrePlayBoosterType.Area),
            consumeCount_preplayBooster3 = CountOwn(PrePlayBoosterType.Color), consumeIndex_rewardedVideoBooster = (int)video,
            madePurchase = Global.Notes?.madePurchaseCountBeforeEndInGame ?? 0, skillID = info.inGameSkillID,
            levelCategory = info.levelCategoryID, levelCategoryRound = info.levelCategoryUID,
            categoryStageID = info.categoryStage, categoryLevelID = info.LevelOfCategory,
        };

        // Leaves out the power-up that the player got for a video.
        int CountOwn(PrePlayBoosterType type) => Math.Max(0, info.GetPrePlayBoosterCount(type) - (type == video ? 1 : 0));
    }

    static bool BeganWithoutHelp(InGameStartInfo info) => info is { winStreakDataID: 0, winStreakPrePlayBoosterInfos: null or [] }
        && Global.TemporaryInfoManager.videoRewardedPrePlayBoosterType == PrePlayBoosterType.None;

    static void AddWhatBoardTells(LevelEnd end, InGameManager level)
    {
        var (play, info, goals, logic) = (end.Play, end.StartInfo, level.GoalManager, level.Logic);
        play.playStartTimestamp = Formats.GetLogTimestamp(level.Course.PlayStartDateTime);
        play.playTime = (int)(GameTimeManager.UtcNow - level.Course.PlayStartDateTime).TotalSeconds;
        play.uniqueLevelID = level.LevelData_Brief.UID ?? "";
        (play.consumeCount_ingameBooster1, play.consumeCount_ingameBooster2) = (CountUsed(1), CountUsed(2));
        (play.consumeCount_ingameBooster3, play.consumeCount_ingameBooster4) = (CountUsed(3), CountUsed(4));
        (play.consumeCount_continue, play.continueType) = (goals.ContinueCount, goals.Continues.lastType);
        play.continueExtraMoves = goals.Continues.lastMoves;
        play.cleanTry = BeganWithoutHelp(info) && goals.RescueCount == 0 && play is
        {
            consumeCount_preplayBooster1: 0, consumeCount_preplayBooster2: 0, consumeCount_preplayBooster3: 0,
            consumeCount_ingameBooster1: 0, consumeCount_ingameBooster2: 0, consumeCount_ingameBooster3: 0, consumeCount_ingameBooster4: 0,
        } ? 1 : 0;
        play.consumeCount_moves = goals.ElapsedMoveCount;
        play.remainCount_moves = end is { ResultID: ResultID.Fail, FailType: not InGameFailType.NormalFail } ? -1 : goals.MoveCount;
        (play.start_blockerScore, play.end_blockerScore) = (goals.StartBlockerScore, logic.BlockerScores.CalcRemainBlockerScore());
        play.scoreClear = end.ResultID == ResultID.Clear ? Percent(goals.MoveCount, goals.StartMoveCount) : -1;
        play.scoreFail = end.ResultID == ResultID.Fail ? Percent(play.end_blockerScore, goals.StartBlockerScore) : -1;
        var curve = logic.Difficulty.NormalizedDynamicDifficultyData?.Moves ?? [];
        play.difficulty_targetEndMoves = curve.FirstOrDefault(static move => move.blockerScore <= 0).remainMove;
        AddPowerUps(play, level.MissionManager);

        int CountUsed(int boosterID) => level.BoosterManager.GetBoosterInfo(boosterID).used;
        static int Percent(int part, int whole) => whole == 0 ? 0 : part * 100 / whole;
    }

    static void AddPowerUps(PlayData.LevelPlay play, InGameMissionManager missions)
    {
        missions.GetGeneratedPowerUpInfo(out var ids, out var counts);
        for (var i = 0; i < ids.Length; i++)
        {
            if (ElementIDs.IsPowerUpID_Line(ids[i])) play.generatePowerUpCount_LB += counts[i];
            else if (ElementIDs.IsPowerUpID_Area(ids[i])) play.generatePowerUpCount_AB += counts[i];
            else if (ElementIDs.IsPowerUpID_Color(ids[i])) play.generatePowerUpCount_CC += counts[i];
        }
    }

    /// <summary>Adds the streaks as they are after the level.</summary>
    static void AddStreaks(PlayData.LevelPlay play, int category)
    {
        if (Global.Player?.GetUserPlayData(category) is not { } streaks) return;
        play.end_clearStreakScore = streaks.winStreakScore;
        play.end_hardClearStreakScore = streaks.hardClearStreakScore;
        play.end_failStreakScore = streaks.loseStreakScore;
        play.end_clearStreakCount = streaks.winStreakCount;
        play.end_failStreakCount = streaks.loseStreakCount;
        play.end_clearStreakID = streaks.clearStreakID;
        play.end_hardClearStreakID = streaks.hardClearStreakID;
        play.end_failStreakID = streaks.failStreakID;
        play.end_purchaseAbsoluteLogicID = streaks.absoluteLogicPurchaseID;
        play.end_accessTimeAbsolutLogicID = streaks.absoluteLogicAccessTimeID;
    }
}
