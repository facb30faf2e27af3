namespace Fernwick;

/// The sign of a contest. It tells when the others can't be reached.
public abstract class AUIContestIcon : AUILobbyIcon
{
    Node _networkDisabledIcon = null!;
    Image _icon = null!;
    Picture? _contest;

    /// What waits there after the end; none while it goes on, or for nothing.
    protected virtual Picture? GetPrize(PlayerView player) => null;

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        _contest ??= _icon.Picture;
        _icon.Picture = GetPrize(player) ?? _contest;
        _networkDisabledIcon.Active = ContestManager.IsOffline;
    }
}
