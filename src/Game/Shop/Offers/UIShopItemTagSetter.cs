namespace Fernwick;

/// What is special about an offer.
public sealed class UIShopItemTagSetter : Component
{
    /// The tags stand on the switch in their order.
    public void SetInfo(ShopItemTag tag) => Node.Active = tag != ShopItemTag.None && Node.Require<UIMultiToggle>().Select((int)tag - 1);
}
