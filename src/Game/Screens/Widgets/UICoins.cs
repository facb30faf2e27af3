namespace Fernwick;

/// The player's coins beside something that is sold for them, unless the page shows them already.
public sealed class UICoins : AUILobbyItem
{
    Node _balance = null!;

    public override bool IsSeen => IsActive && _balance.Active;

    /// Wherever they are counted now: on the screen on top, since those below it may be out of sight.
    public static AUILobbyItem? Counter => TopBar.I?.UITopBar?.GetItem(CurrencyType.Coin)
        ?? World.Current.Root.FindAll<UICoins>(false).FindLast(static coins => coins.IsSeen);

    protected override void Refresh(PlayerView player)
    {
        _balance.Active = PageManager.I?.GetCurrPageData()?.Page is not { ShowCoin: true };
        SetValue(player.GetCoin() - InFlight);
    }
}
