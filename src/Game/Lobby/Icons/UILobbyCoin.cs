namespace Fernwick;

public sealed class UILobbyCoin : AUILobbyItem
{
    /// What the fair can have for them stands where else a plus asks for more.
    Image _next = null!;
    Node _plus = null!;
    int _coins = -1;

    protected override void Refresh(PlayerView player)
    {
        SetValue(player.GetCoin() - InFlight);
        if (player.GetCoin() == _coins) return;
        _coins = player.GetCoin();
        _next.Picture = GalleryProgress.FindSavedFor(player)?.EventData.Icon;
        (_next.Node.Active, _plus.Active) = (_next.Picture is not null, _next.Picture is null);
    }

    void OnBtnAdd()
    {
        if (!PopupManager.I.Contains(PopupID.Shop)) PopupManager.I.Push(PopupID.Shop);
    }
}
