namespace Fernwick;

/// Presents for a new version wait here until they are taken.
public sealed class UICustomRewardIcon : AUILobbyIcon
{
    public static bool HasPresents(ServerUserInfo player) =>
        player.UseReleaseLevel && !player.IsAbusingState() && player.CustomRewardInfo.unclaimedCustomRewardIDList.Count > 0;

    protected override bool IsOpen(ServerUserInfo player) => HasPresents(player);
    protected override int GetAlertCount(ServerUserInfo player) => 1;
    public override void OnBtn() => PopupManager.I.Push(PopupID.CustomReward);
}
