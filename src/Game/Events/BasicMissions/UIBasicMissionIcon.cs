namespace Fernwick;

/// <summary>The icon of the fair tasks.</summary>
public sealed class UIBasicMissionIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) => BasicMissionChain.IsOn(player);
    protected override long GetEndTicks(PlayerView player) => BasicMissionChain.GetEndTicks(player.BasicMissionData);
    protected override int GetAlertCount(PlayerView player) => BasicMissionChain.HasPrize ? 1 : 0;
    protected override bool Invites(PlayerView player) => BasicMissionChain.IsNew;
    protected override float GetProgress(PlayerView player) => player.BasicMissionData.currentMissionData.GetPartDone();

    /// <summary>Players without any progress see the introduction first.</summary>
    protected internal override PopupID Opens => BasicMissionChain.Current is { currentSequence: 0, currentMissionData.progress: 0 }
        ? PopupID.BasicMissionPlay : PopupID.BasicMissionOnGoing;
}
