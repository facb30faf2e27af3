namespace Fernwick;

/// The icon of the fair tasks.
public sealed class UIBasicMissionIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) => BasicMissionChain.IsOn(player);
    protected override long GetEndTicks(PlayerView player) => BasicMissionChain.GetEndTicks(player.BasicMissionData);
    protected override int GetAlertCount(PlayerView player) => BasicMissionChain.HasPrize ? 1 : 0;
    protected override bool Invites(PlayerView player) => BasicMissionChain.IsNew;
    protected override float GetProgress(PlayerView player) => player.BasicMissionData.currentMissionData.GetPartDone();

    /// Players without any progress see the introduction first.
    protected internal override PopupID Opens => BasicMissionChain.Current is { currentSequence: 0, currentMissionData.progress: 0 }
        ? PopupID.BasicMissionPlay : PopupID.BasicMissionOnGoing;
}
