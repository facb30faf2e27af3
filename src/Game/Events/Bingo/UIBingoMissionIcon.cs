namespace Fernwick;

/// The way to the bingo board.
public sealed class UIBingoMissionIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Bingo) && player.BingoMissionInfo is not null && !player.IsAbusingState();

    protected override long GetEndTicks(PlayerView player) =>
        player.BingoMissionInfo!.IsBingoMissionRewardedMax() ? GetNextBoardTicks(player.BingoMissionInfo!) : 0;

    /// The midnight after a board has paid all.
    public static long GetNextBoardTicks(BingoMissionData bingo) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(bingo.rewardedTimeTicks))).Ticks;

    protected override float GetProgress(PlayerView player) =>
        player.BingoMissionInfo!.GetPlayingMissionData() is { } cell && DataManager.I.GetMissionData(cell.ID) is { } row
            ? (float)cell.progress / row.missionGoalCount : 0;

    /// Rewards wait there, or a mission wants to be chosen.
    protected override int GetAlertCount(PlayerView player)
    {
        var bingo = player.BingoMissionInfo!;
        if (bingo.IsBingoMissionRewardedMax()) return 0;
        return Math.Max(bingo.missionDataList!.Count(static cell => !cell.isRewarded && cell.IsAchieved()), bingo.HasPlayingMission() ? 0 : 1);
    }

    public override void OnBtn() => PopupManager.I.Push(PopupID.BingoMission);

    public override bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) =>
        player.BingoMissionInfo is { } bingo && !bingo.IsBingoMissionRewardedMax() && !bingo.HasPlayingMission();
}
