namespace Fernwick;

public sealed class UILobbyCoin : AUILobbyItem
{
    /// <summary>Picture of what the player saves coins for. It takes the place of the plus.</summary>
    Image _savedFor = null!;
    Node _plus = null!;
    int _coins = -1;

    protected override void Refresh(PlayerView player)
    {
        SetValue(player.GetCoin() - InFlight);
        if (player.GetCoin() == _coins) return;
        _coins = player.GetCoin();
        _savedFor.Picture = GalleryProgress.FindSavedFor(player)?.EventData.Icon;
        (_savedFor.Node.Active, _plus.Active) = (_savedFor.Picture is not null, _savedFor.Picture is null);
    }

    void OnBtnAdd()
    {
        if (!PopupManager.I.Contains(PopupID.Shop)) PopupManager.I.Push(PopupID.Shop);
    }
}
