namespace Fernwick;

/// The player's coins beside something that is sold for them, unless the page shows them already.
public sealed class UICoins : Component
{
    Node _balance = null!;
    Text _value = null!;

    protected override void OnUpdate()
    {
        _balance.Active = PageManager.I?.GetCurrPageData()?.Page is not { ShowCoin: true };
        _value.SetNumber(Global.Player?.GetCoin() ?? 0, "#,0");
    }
}
