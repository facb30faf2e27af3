namespace Fernwick;

/// The board in play logs: what was won of it today is counted beside the record.
public static partial class MainAssetCommon
{
    static void DescribeBingo(ServerUserInfo player, PlayData.User_Content content)
    {
        if (player.BingoMissionInfo is not { } bingo || Global.UserInfo is not { } user) return;
        content.bingo_attend = bingo.IsBingoMissionRewardedMax() ? 0 : 1;
        if (IsCountedToday(user)) (content.bingo_completeCount, content.bingo_completeCount_mission) = (user.bingoClearCountTodayForLog, user.bingoCellClearCountTodayForLog);
        (content.bingo_stauts_missionType, content.bingo_stauts_mission_progressPermyriad) = bingo.GetPlayingMissionData().DescribeForLog();
    }

    static bool IsCountedToday(UserInfo user) => !NetworkCommon.IsEarlierDateInLocalTime(GameTimeManager.At(user.bingoTimeTicksForLog), GameTimeManager.UtcNow);

    /// After each level.
    public static void UpdateUserInfoForLog(ServerUserInfo before, ServerUserInfo after)
    {
        if (before.BingoMissionInfo is not { } old || after.BingoMissionInfo is not { } bingo || !old.HasPlayingMission() || bingo.HasPlayingMission() || old.IsBingoMissionRewardedMax()) return;
        Global.ChangeUserInfo(user =>
        {
            if (!IsCountedToday(user)) (user.bingoClearCountTodayForLog, user.bingoCellClearCountTodayForLog) = (0, 0);
            user.bingoTimeTicksForLog = GameTimeManager.UtcNow.Ticks;
            user.bingoCellClearCountTodayForLog++;
            if (NetworkLogic.GetCompletedBingoLineCount(bingo) >= ConstDataManager.I.Data.bingoMissionLineGoalCount) user.bingoClearCountTodayForLog++;
        });
    }

    /// Of the cell in play; none at the start of a board.
    public static void SendBingoLog(BingoMissionData bingo, BingoMissionData.MissionData? cell)
    {
        var goal = ConstDataManager.I.Data.bingoMissionLineGoalCount;
        var lines = cell is null ? 0 : Math.Min(NetworkLogic.GetCompletedBingoLineCount(bingo), goal);
        var progress = cell is null ? ContentProgressType.Start : lines >= goal ? ContentProgressType.Clear : ContentProgressType.Progress;
        LogContent(FirebaseManager.CUSTOM_PARAMETER_CONTENT_BINGO, progress);
        TrySendContentsLog($"{ContentsOpenType.Bingo}", progress, cell.TypeForLog(), progress100: lines,
            progress1000: cell is null ? 0 : bingo.missionDataList?.Count(static each => each.isRewarded || each.IsAchieved()) ?? 0);
    }
}
