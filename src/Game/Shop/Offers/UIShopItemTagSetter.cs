namespace Fernwick;

/// Shows the tag of an offer, such as `OnlyOnce`.
public sealed class UIShopItemTagSetter : Component
{
    /// The nodes of the `UIMultiToggle` are in the order of `ShopItemTag`.
    public void SetInfo(ShopItemTag tag) => Node.Active = tag != ShopItemTag.None && Node.Require<UIMultiToggle>().Select((int)tag - 1);
}
