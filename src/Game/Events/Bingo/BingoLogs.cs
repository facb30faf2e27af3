namespace Fernwick;

/// <summary>Logs about the bingo board. The notes of this computer count what was finished today.</summary>
public static class BingoLogs
{
    internal static void DescribeBingo(PlayerView player, PlayData log)
    {
        var content = log.user_content!;
        if (player.BingoMissionData is not { } bingo || Global.Notes is not { } notes) return;
        content.bingo_attend = bingo.IsBingoMissionRewardedMax() ? 0 : 1;
        (content.bingo_status_missionType, content.bingo_status_mission_progressPermyriad) = bingo.GetPlayingMissionData().DescribeForLog();
        if (!IsCountedToday(notes)) return;
        (content.bingo_completeCount, content.bingo_completeCount_mission) = (notes.bingoClearCountTodayForLog, notes.bingoCellClearCountTodayForLog);
    }

    static bool IsCountedToday(PlayerNotes notes) =>
        !Calendar.IsEarlierDateInLocalTime(GameTimeManager.At(notes.bingoTicksForLog), GameTimeManager.UtcNow);

    /// <summary>Called after each level, which may have finished a cell, and with it the board.</summary>
    public static void UpdateNotesForLog(PlayerView before, PlayerView after)
    {
        if (before.BingoMissionData is not { } old || after.BingoMissionData is not { } bingo) return;
        if (!old.HasPlayingMission() || bingo.HasPlayingMission() || old.IsBingoMissionRewardedMax()) return;
        Global.ChangeNotes(notes =>
        {
            if (!IsCountedToday(notes)) (notes.bingoClearCountTodayForLog, notes.bingoCellClearCountTodayForLog) = (0, 0);
            notes.bingoTicksForLog = GameTimeManager.UtcNow.Ticks;
            notes.bingoCellClearCountTodayForLog++;
            if (CountLines(bingo) >= ConstDataManager.I.Data.bingoMissionLineGoalCount) notes.bingoClearCountTodayForLog++;
        });
    }

    /// <summary>Returns the number of full lines, but at most the number of lines that have a reward.</summary>
    static int CountLines(BingoMissionData bingo) =>
        Math.Min(BingoRules.GetCompletedBingoLineCount(bingo), ConstDataManager.I.Data.bingoMissionLineGoalCount);

    public static void SendStartBingoLog()
    {
        PlayLogs.LogContent(Analytics.CustomParameterContentBingo, ContentProgressType.Start);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.Bingo}", ContentProgressType.Start);
    }

    public static void SendBingoLog(BingoMissionData bingo, BingoMissionData.MissionData cell)
    {
        var (lines, cells) = (CountLines(bingo), bingo.missionDataList?.Count(static each => each.isRewarded || each.IsAchieved()) ?? 0);
        var progress = lines >= ConstDataManager.I.Data.bingoMissionLineGoalCount ? ContentProgressType.Clear : ContentProgressType.Progress;
        PlayLogs.LogContent(Analytics.CustomParameterContentBingo, progress);
        PlayLogs.TrySendContentsLog($"{ContentsOpenType.Bingo}", progress,
            new() { missionType = PlayLogs.NameOf(cell.TypeForLog()), progress100 = lines, progress1000 = cells });
    }
}
