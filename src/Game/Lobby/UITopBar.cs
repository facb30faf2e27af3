namespace Fernwick;

/// <summary>The player's counters, above the pages that ask for them.</summary>
public sealed class UITopBar : AUITopBar
{
    UILobbyLife _life = null!;
    UILobbyCoin _coin = null!;
    UILobbyEnergy _energy = null!;
    UILobbyTicket _ticket = null!;
    UILobbyStar _star = null!;
    Node _option = null!;

    public AUILobbyItem Coin => _coin;

    public override void UpdateInfo(APage page)
    {
        _life.Node.Active = page.ShowLife;
        _coin.Node.Active = page.ShowCoin;
        _energy.Node.Active = page.ShowEnergy;
        _ticket.Node.Active = page.ShowTicket;
        _star.Node.Active = false;
        _option.Active = page.ShowOption;
    }

    public override void Show(ReadOnlySpan<CurrencyType> currencies)
    {
        _life.Node.Active = currencies.Contains(CurrencyType.Life);
        _coin.Node.Active = currencies.Contains(CurrencyType.Coin);
        _energy.Node.Active = currencies.Contains(CurrencyType.Energy);
        _ticket.Node.Active = currencies.Contains(CurrencyType.Ticket);
        _star.Node.Active = currencies.Contains(CurrencyType.Star);
        _option.Active = false;
    }

    public override AUILobbyItem? GetItem(CurrencyType currency)
    {
        AUILobbyItem? item = currency switch
        {
            CurrencyType.Coin => _coin,
            CurrencyType.Life => _life,
            CurrencyType.Energy => _energy.Node.IsActive ? _energy : TopBar.I.EnergyCounter,
            CurrencyType.Ticket => _ticket,
            CurrencyType.Star => _star,
            _ => null,
        };
        return item is { Node.IsActive: true } ? item : null;
    }

    void OnBtnOption() => PopupManager.I.Push(PopupID.OutGameOption);
}
