namespace Fernwick;

/// The sign of a contest. It tells when the others can't be reached.
public abstract class AUIContestIcon : AUILobbyIcon
{
    Node _networkDisabledIcon = null!;

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        _networkDisabledIcon.Active = ContestManager.IsOffline;
    }
}
