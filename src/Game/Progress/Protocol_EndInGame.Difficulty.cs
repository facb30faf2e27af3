namespace Fernwick;

/// Who wins easily meets harder levels, who loses often easier ones.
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
        (play.loseStreakScore, play.loseStreakCount, play.arrivedTryDifficultySequenceEnd) = (0, 0, false);
        KeepLongestStreak(record.contests, category, play.winStreakCount);
        play.tryDifficultySignedIndex = Math.Min(play.tryDifficultySignedIndex, 0);

        var hasNextLevel = !record.IsOverAllLevel(record.useReleaseLevel);
        if (hasNextLevel)
        {
            CheckAbsoluteLogic(record, category);
            CheckHardWin(record, category);
        }
        play.hardClearStreakScore = WinStreaks.GetHardWinScore(record, true);
        AddNewHardWinHistory(record);
        if (countsStreak && hasNextLevel) CheckWinStreak(record, play, oldWinStreakScore);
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
        var template = DifficultyRules.GetTemplate(sequence);
        DifficultyRules.LoseLevel(record, category, template);
        if (!play.arrivedTryDifficultySequenceEnd && !CheckMostEasyDifficulty(play, sequence))
            CheckLoseStreak(play, template, oldLoseStreakScore);
        play.hardClearStreakScore = WinStreaks.GetHardWinScore(record, false);
    }

    static void KeepLongestStreak(PlayerRecord.ContestData contests, int category, int streak)
    {
        if (category == LevelCategory.MAIN) contests.mainLevelMaxWinStreakCount = Math.Max(contests.mainLevelMaxWinStreakCount, streak);
        if (category == LevelCategory.ALLSTARARENA)
            contests.allStarData.arenaMaxWinStreakCount = Math.Max(contests.allStarData.arenaMaxWinStreakCount, streak);
    }

    // ---- how clear a win or a loss was

    static int FindWinDegree(int remainingMoveCount) => DataManager.I.GetWinDegreeWeightDataByRemainMoveCount(remainingMoveCount)?.degreeWeight ?? 0;

    static int FindLoseDegree(RequestParam own)
    {
        if (own.failType != InGameFailType.NormalFail)
            return DataManager.I.GetLoseDegreeWeightData(ConstDataManager.I.Data.giveUpLoseDegreeWeightDataID)?.degreeWeight ?? 0;
        if (own.remainingGoalCounts.Length == 0) Log.Error("Protocol", "Lose, but no remainingGoalCounts");
        return DataManager.I.GetLoseDegreeWeightDataByBlockerScorePermyriad(own.remainingGoalCounts.Sum())?.degreeWeight ?? 0;
    }

    static T[] Rows<T>(DataManager.Key key) where T : AData => DataManager.I.GetDatas<T>(key);

    // ---- harder after streaks of wins

    static void CheckWinStreak(PlayerRecord record, UserPlayData play, int oldScore)
    {
        var up = 0;
        foreach (var row in Rows<WinStreakThresholdData>(DataManager.Key.WinStreakThresholdData).OrderBy(static row => row.threshold))
        {
            if (oldScore >= row.threshold || row.threshold > play.winStreakScore) continue;
            up += row.difficultyUp;
            play.clearStreakID = row.ID;
        }
        if (up > 0)
            record.SetTryDifficultySignedIndex(play.levelCategoryID, DifficultyRules.FindUpTryDifficultyIndex(
                DifficultyRules.GetTemplate(DifficultyRules.GetCurrentSequence(record)), up, play.tryDifficultySignedIndex));
    }

    // ---- easier after losses, hard wins and a long absence

    static bool CheckMostEasyDifficulty(UserPlayData play, TryDifficultySequenceData? sequence)
    {
        if (DataManager.I.FindLoseStreakThresholdDataByLoseStreakScore(play.loseStreakScore) is not { difficultyDown: < 0 } row) return false;
        play.tryDifficultySignedIndex = DifficultyRules.FindMostEasyTryDifficultyIndex(sequence);
        play.failStreakID = row.ID;
        return true;
    }

    static void CheckLoseStreak(UserPlayData play, DifficultySequenceTemplateData? template, int oldScore)
    {
        var down = 0;
        foreach (var row in Rows<LoseStreakThresholdData>(DataManager.Key.LoseStreakThresholdData).OrderBy(static row => row.threshold))
        {
            if (oldScore >= row.threshold || row.threshold > play.loseStreakScore) continue;
            down += row.difficultyDown;
            play.failStreakID = row.ID;
        }
        if (down > 0)
            play.tryDifficultySignedIndex = DifficultyRules.FindDownTryDifficultyIndex(template, down, play.tryDifficultySignedIndex);
    }

    static void CheckHardWin(PlayerRecord record, int category)
    {
        if (record.hardWinResultDataHistory.Count < ConstDataManager.I.Data.hardWinHistoryCount) return;
        var score = WinStreaks.GetHardWinScore(record, true);
        if (score <= 0 || Rows<HardWinStreakThresholdData>(DataManager.Key.HardWinStreakThresholdData).Where(row => row.threshold <= score)
            .MaxBy(static row => row.threshold) is not { } row) return;
        DifficultyRules.EaseBy(record, category, row.difficultyDown);
        record.GetUserPlayData(category).hardClearStreakID = row.ID;
    }

    static void CheckAbsoluteLogic(PlayerRecord record, int category)
    {
        if (record.remainAccessTimeDiffDataApplyCount < 1 || record.accessTimeDiffDataID == 0
            || DifficultyRules.GetCurrentSequence(record) is not { } sequence) return;
        var row = DataManager.I.GetAccessTimeDiffData(record.accessTimeDiffDataID);
        if (row is null) Log.Error("Protocol", $"Not found AccessTimeDiffData. ID {record.accessTimeDiffDataID}");
        else if (sequence.targetTryCount >= row.additiveLevelCondition_TargetTryCountMin)
            DifficultyRules.EaseBy(record, category, row.decreaseDifficulty);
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
