namespace Fernwick;

/// The board in play logs: what was won of it today is counted beside the record.
public static partial class MainAssetCommon
{
    static void DescribeBingo(ServerUserInfo player, PlayData.User_Content content)
    {
        if (player.BingoMissionInfo is not { } bingo || Global.UserInfo is not { } user) return;
        content.bingo_attend = bingo.IsBingoMissionRewardedMax() ? 0 : 1;
        (content.bingo_stauts_missionType, content.bingo_stauts_mission_progressPermyriad) = bingo.GetPlayingMissionData().DescribeForLog();
        if (!IsCountedToday(user)) return;
        (content.bingo_completeCount, content.bingo_completeCount_mission) = (user.bingoClearCountTodayForLog, user.bingoCellClearCountTodayForLog);
    }

    static bool IsCountedToday(UserInfo user) =>
        !NetworkCommon.IsEarlierDateInLocalTime(GameTimeManager.At(user.bingoTimeTicksForLog), GameTimeManager.UtcNow);

    /// After each level: it may have finished a cell, and with it the board.
    public static void UpdateUserInfoForLog(ServerUserInfo before, ServerUserInfo after)
    {
        if (before.BingoMissionInfo is not { } old || after.BingoMissionInfo is not { } bingo) return;
        if (!old.HasPlayingMission() || bingo.HasPlayingMission() || old.IsBingoMissionRewardedMax()) return;
        Global.ChangeUserInfo(user =>
        {
            if (!IsCountedToday(user)) (user.bingoClearCountTodayForLog, user.bingoCellClearCountTodayForLog) = (0, 0);
            user.bingoTimeTicksForLog = GameTimeManager.UtcNow.Ticks;
            user.bingoCellClearCountTodayForLog++;
            if (CountLines(bingo) >= ConstDataManager.I.Data.bingoMissionLineGoalCount) user.bingoClearCountTodayForLog++;
        });
    }

    /// No more than the board pays.
    static int CountLines(BingoMissionData bingo) =>
        Math.Min(NetworkLogic.GetCompletedBingoLineCount(bingo), ConstDataManager.I.Data.bingoMissionLineGoalCount);

    public static void SendStartBingoLog()
    {
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_BINGO, ContentProgressType.Start);
        TrySendContentsLog($"{ContentsOpenType.Bingo}", ContentProgressType.Start);
    }

    public static void SendBingoLog(BingoMissionData bingo, BingoMissionData.MissionData cell)
    {
        var (lines, cells) = (CountLines(bingo), bingo.missionDataList?.Count(static each => each.isRewarded || each.IsAchieved()) ?? 0);
        var progress = lines >= ConstDataManager.I.Data.bingoMissionLineGoalCount ? ContentProgressType.Clear : ContentProgressType.Progress;
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_BINGO, progress);
        TrySendContentsLog($"{ContentsOpenType.Bingo}", progress,
            new() { missionType = NameOf(cell.TypeForLog()), progress100 = lines, progress1000 = cells });
    }
}
