namespace Fernwick;

/// What is special about an offer.
public sealed class UIShopItemTagSetter : Component
{
    Node _onlyOnce = null!, _popular = null!, _bestValue = null!;

    public void SetInfo(ShopItemTag tag)
    {
        _onlyOnce.Active = tag == ShopItemTag.OnlyOnce;
        _popular.Active = tag == ShopItemTag.Popular;
        _bestValue.Active = tag == ShopItemTag.BestValue;
    }
}
