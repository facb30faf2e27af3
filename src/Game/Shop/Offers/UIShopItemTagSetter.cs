namespace Fernwick;

/// Shows the tag of an offer, such as `OnlyOnce`.
public sealed class UIShopItemTagSetter : Component
{
    /// The `UIMultiToggle` has the tags in their order.
    public void SetInfo(ShopItemTag tag) => Node.Active = tag != ShopItemTag.None && Node.Require<UIMultiToggle>().Select((int)tag - 1);
}
