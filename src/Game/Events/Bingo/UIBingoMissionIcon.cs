namespace Fernwick;

/// <summary>The icon of the bingo board.</summary>
public sealed class UIBingoMissionIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.Bingo) && player.BingoMissionData is not null && !player.IsAbusingState();

    static bool IsDoneForToday(PlayerView player) => player.BingoMissionData!.IsBingoMissionRewardedMax();

    protected override long GetEndTicks(PlayerView player) =>
        IsDoneForToday(player) ? BingoRules.GetNextBoardTicks(player.BingoMissionData!) : 0;

    protected override float GetProgress(PlayerView player) =>
        IsDoneForToday(player) ? 1 : Math.Max(0, player.BingoMissionData!.GetPlayingMissionData().GetPartDone());

    protected override int GetAlertCount(PlayerView player) => IsDoneForToday(player) ? 0 : player.BingoMissionData!.FindDoneCells().Count;

    /// <summary>True if the player has no chosen cell, or has not seen the board yet.</summary>
    protected override bool Invites(PlayerView player) => !IsDoneForToday(player)
        && (!player.BingoMissionData!.HasPlayingMission() || Global.Notes!.ShowRefreshBingoMission(player.BingoMissionData!.UID));

    public override bool Keeps(RewardIconType type) => type == RewardIconType.TimeBasedItem_FreeBingoRefresh;

    protected internal override PopupID Opens => PopupID.BingoMission;

    public override bool HasMoreToPlay(PlayerView player, AUIComponent.AutoPlayData autoPlayData) =>
        player.BingoMissionData is { } bingo && !bingo.IsBingoMissionRewardedMax() && !bingo.HasPlayingMission();
}
