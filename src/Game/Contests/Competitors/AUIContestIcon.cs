namespace Fernwick;

/// <summary>The icon of a contest in the fair. A small mark on it appears while the cloud can't be reached.</summary>
public abstract class AUIContestIcon : AUILobbyIcon
{
    Node _networkDisabledIcon = null!;
    Image _icon = null!;
    Picture? _contest;

    /// <summary>Picture of the prize that waits after the end; null if there is none or the contest still runs.</summary>
    protected virtual Picture? GetPrize(PlayerView player) => null;

    protected override int GetAlertCount(PlayerView player) => GetPrize(player) is null ? 0 : 1;

    protected override void OnEnable()
    {
        base.OnEnable();
        UpdateManager.I?.AddDistributedUpdateFunction(ShowConnection);
    }

    protected override void OnDisable()
    {
        UpdateManager.I?.RemoveDistributedUpdateFunction(ShowConnection);
        base.OnDisable();
    }

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        _contest ??= _icon.Picture;
        _icon.Picture = GetPrize(player) ?? _contest;
        ShowConnection();
    }

    void ShowConnection() => _networkDisabledIcon.Active = ContestManager.IsOffline;
}
