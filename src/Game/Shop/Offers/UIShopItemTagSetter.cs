namespace Fernwick;

/// <summary>Shows the tag of an offer, such as `OnlyOnce`.</summary>
public sealed class UIShopItemTagSetter : Component
{
    /// <summary>The nodes of the `UIMultiToggle` are in the order of `ShopItemTag`.</summary>
    public void SetInfo(ShopItemTag tag) => Node.Active = tag != ShopItemTag.None && Node.Require<UIMultiToggle>().Select((int)tag - 1);
}
