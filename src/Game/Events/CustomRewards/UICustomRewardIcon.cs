namespace Fernwick;

/// <summary>Presents for a new version wait here until they are taken.</summary>
public sealed class UICustomRewardIcon : AUILobbyIcon
{
    public static bool HasPresents(PlayerView player) =>
        player.UseReleaseLevel && !player.IsAbusingState() && player.CustomRewardData.unclaimedCustomRewardIDList.Count > 0;

    protected override bool IsOpen(PlayerView player) => HasPresents(player);
    protected internal override bool IsNew(PlayerView player) => true;
    protected override int GetAlertCount(PlayerView player) => 1;
    protected internal override PopupID Opens => PopupID.CustomReward;
}
