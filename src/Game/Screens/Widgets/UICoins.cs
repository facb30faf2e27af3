namespace Fernwick;

/// <summary>The player's coins beside something that coins buy. Hidden if the page already shows them.</summary>
public sealed class UICoins : AUILobbyItem
{
    Node _balance = null!;

    public override bool IsSeen => IsActive && _balance.Active;

    /// <summary>The counter of coins that is visible now, on the top screen if there are several; null if there is none.</summary>
    public static AUILobbyItem? Counter => TopBar.I?.UITopBar?.GetItem(CurrencyType.Coin)
        ?? World.Current.Root.FindAll<UICoins>(false).FindLast(static coins => coins.IsSeen);

    protected override void Refresh(PlayerView player)
    {
        _balance.Active = PageManager.I?.GetCurrPageData()?.Page is not { ShowCoin: true };
        SetValue(player.GetCoin() - InFlight);
    }
}
