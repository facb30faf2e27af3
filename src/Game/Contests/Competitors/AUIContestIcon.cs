namespace Fernwick;

/// The sign of a contest. It tells when the others can't be reached.
public abstract class AUIContestIcon : AUILobbyIcon
{
    Node _networkDisabledIcon = null!;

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
        ShowConnection();
    }

    void ShowConnection() => _networkDisabledIcon.Active = ContestManager.IsOffline;
}
