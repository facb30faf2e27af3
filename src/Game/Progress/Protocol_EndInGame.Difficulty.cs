namespace Fernwick;

/// <summary>Makes the next levels harder after easy wins, and easier after losses.</summary>
public sealed partial class Protocol_EndInGame
{
    public static void UpdateDifficultiesForSuccess(RequestParam own, PlayerRecord record, int oldLevel, int oldWinStreakScore)
    {
        var (category, play) = (own.levelCategoryID, record.GetUserPlayData(own.levelCategoryID));
        var countsStreak = oldLevel >= DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreakThreshold);
        if (countsStreak) play.winStreakScore += FindWinDegree(own.remainingMoveCount);
        Log.Info("Protocol",
            $"{play.winStreakScore}(WinStreakScore) = {oldWinStreakScore}(Before) + "
                + $"{play.winStreakScore - oldWinStreakScore}(Degree)\nLoseStreakScore : 0");
        play.winStreakCount++;
        if (DataManager.I.GetLevelCategoryData(category) is { useWinningStreak: true }) record.winStreakCount++;
        (play.loseStreakScore, play.loseStreakCount, play.arrivedTryDifficultySequenceEnd) = (0, 0, false);
        KeepLongestStreak(record.contests, category, play.winStreakCount);
        play.tryDifficultySignedIndex = Math.Min(play.tryDifficultySignedIndex, 0);

        var hasNextLevel = !record.IsOverAllLevel(record.useReleaseLevel);
        if (hasNextLevel)
        {
            EaseAfterAbsence(record, play);
            EaseAfterHardWins(record, play);
        }
        play.hardClearStreakScore = WinStreaks.GetHardWinScore(record, true);
        AddNewHardWinHistory(record);
        if (countsStreak && hasNextLevel) HardenAfterWins(record, play, oldWinStreakScore);
    }

    public static void UpdateDifficultiesForFail(RequestParam own, PlayerRecord record, int oldLoseStreakScore)
    {
        var (category, play) = (own.levelCategoryID, record.GetUserPlayData(own.levelCategoryID));
        if (record.hardWinResultDataHistory.Count == 0) AddNewHardWinHistory(record);
        var degree = FindLoseDegree(own);
        record.hardWinResultDataHistory[^1].loseCount++;
        record.hardWinResultDataHistory[^1].degreeSum += degree;
        play.loseStreakScore += degree;
        Log.Info("Protocol",
            $"{play.loseStreakScore}(LoseStreakScore) = {oldLoseStreakScore}(Before) + {degree}(Degree)\nWinStreakScore : 0");

        var sequence = DataManager.I.GetTryDifficultySequenceData(own.fileLevelGroupID, own.fileLevel);
        DifficultyRules.LoseLevel(record, category, DifficultyRules.GetTemplate(sequence));
        if (!play.arrivedTryDifficultySequenceEnd) EaseAfterLosses(play, sequence, oldLoseStreakScore);
        play.hardClearStreakScore = WinStreaks.GetHardWinScore(record, false);
    }

    static void KeepLongestStreak(PlayerRecord.ContestData contests, int category, int streak)
    {
        if (category == LevelCategory.Main) contests.mainLevelMaxWinStreakCount = Math.Max(contests.mainLevelMaxWinStreakCount, streak);
        if (category == LevelCategory.AllStarArena)
            contests.allStarData.arenaMaxWinStreakCount = Math.Max(contests.allStarData.arenaMaxWinStreakCount, streak);
    }

    // ---- weights of wins and losses

    static int FindWinDegree(int remainingMoveCount) => DataManager.I.GetWinDegreeWeightDataByRemainMoveCount(remainingMoveCount)?.degreeWeight ?? 0;

    static int FindLoseDegree(RequestParam own)
    {
        if (own.failType != InGameFailType.NormalFail)
            return DataManager.I.GetLoseDegreeWeightData(ConstDataManager.I.Data.giveUpLoseDegreeWeightDataID)?.degreeWeight ?? 0;
        if (own.remainingGoalCounts.Length == 0) Log.Error("Protocol", "Lose, but no remainingGoalCounts");
        return DataManager.I.GetLoseDegreeWeightDataByBlockerScorePermyriad(own.remainingGoalCounts.Sum())?.degreeWeight ?? 0;
    }

    // ---- harder after streaks of wins

    static void HardenAfterWins(PlayerRecord record, UserPlayData play, int oldScore)
    {
        var (steps, id) = DataManager.I.SumPassed<WinStreakThresholdData>(DataManager.Key.WinStreakThresholdData, oldScore, play.winStreakScore);
        if (id == 0) return;
        play.clearStreakID = id;
        record.SetTryDifficultySignedIndex(play.levelCategoryID, DifficultyRules.FindUpTryDifficultyIndex(
            DifficultyRules.GetTemplate(DifficultyRules.GetCurrentSequence(record)), steps, play.tryDifficultySignedIndex));
    }

    // ---- easier after losses, hard wins and a long absence

    /// <summary>Makes the next try easier by the steps of each threshold that the score has just passed.
    /// Above the last threshold, every try is as easy as possible.</summary>
    static void EaseAfterLosses(UserPlayData play, TryDifficultySequenceData? sequence, int oldScore)
    {
        var (steps, id) = DataManager.I.FindLoseStreakThresholdDataByLoseStreakScore(play.loseStreakScore)
            is { difficultyDown: DifficultyRules.AsEasyAsItGets } easiest ? (easiest.difficultyDown, easiest.ID)
            : DataManager.I.SumPassed<LoseStreakThresholdData>(DataManager.Key.LoseStreakThresholdData, oldScore, play.loseStreakScore);
        if (id == 0) return;
        play.failStreakID = id;
        DifficultyRules.EaseBy(play, sequence, steps);
    }

    static void EaseAfterHardWins(PlayerRecord record, UserPlayData play)
    {
        if (record.hardWinResultDataHistory.Count < ConstDataManager.I.Data.hardWinHistoryCount) return;
        var score = WinStreaks.GetHardWinScore(record, true);
        if (score <= 0 || DataManager.I.FindHardWinStreakThresholdDataByScore(score) is not { } row) return;
        play.hardClearStreakID = row.ID;
        DifficultyRules.EaseBy(play, DifficultyRules.GetCurrentSequence(record), row.difficultyDown);
    }

    static void EaseAfterAbsence(PlayerRecord record, UserPlayData play)
    {
        if (record.remainAccessTimeDiffDataApplyCount < 1 || record.accessTimeDiffDataID == 0
            || DifficultyRules.GetCurrentSequence(record) is not { } sequence) return;
        var row = DataManager.I.GetAccessTimeDiffData(record.accessTimeDiffDataID);
        if (row is null) Log.Error("Protocol", $"Not found AccessTimeDiffData. ID {record.accessTimeDiffDataID}");
        else if (sequence.targetTryCount >= row.additiveLevelCondition_TargetTryCountMin)
            DifficultyRules.EaseBy(play, sequence, row.decreaseDifficulty);
        record.remainAccessTimeDiffDataApplyCount = row is null ? 0 : record.remainAccessTimeDiffDataApplyCount - 1;
        if (record.remainAccessTimeDiffDataApplyCount <= 0) record.accessTimeDiffDataID = 0;
    }

    static void AddNewHardWinHistory(PlayerRecord record)
    {
        record.hardWinResultDataHistory.Add(new() { level = record.level });
        while (record.hardWinResultDataHistory.Count > Math.Max(1, ConstDataManager.I.Data.hardWinHistoryCount))
            record.hardWinResultDataHistory.RemoveAt(0);
    }
}
