namespace Fernwick;

/// What the player has, above the pages that ask for it.
public sealed class UITopBar : AUITopBar
{
    UILobbyHeart _heart = null!;
    UILobbyGold _coin = null!;
    Node _option = null!;

    public AUILobbyItem Coin => _coin;

    public override void UpdateInfo(APage page)
    {
        _heart.Node.Active = page.ShowHeart;
        _coin.Node.Active = page.ShowCoin;
        _option.Active = page.ShowOption;
    }

    void OnBtnOption() => PopupManager.I.Push(PopupID.OutGameOption);
}
