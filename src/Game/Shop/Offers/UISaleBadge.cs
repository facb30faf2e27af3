namespace Fernwick;

/// <summary>Shows how much more an offer is worth than the coins for the same money. A touch explains it.</summary>
public sealed class UISaleBadge : Component
{
    readonly List<Text> _texts = [];
    int _more;

    /// <summary>Hides the badge if the offer has none, or is worth no more than the coins.
    /// The `UIMultiToggle` has the badges in the order of their IDs.</summary>
    public void SetInfo(ShopItemData? item)
    {
        _more = item is { lobbySaleBadgeID: > 0 } ? PackageValue.GetMorePercent(item) : 0;
        Node.Active = _more > 0 && Node.Require<UIMultiToggle>().Select(item!.lobbySaleBadgeID - 1);
        foreach (var text in _texts) text.Value = StringDataManager.I.GetString("offer.more", _more);
    }

    void OnBtn() => UIMsgModeless.Show(StringDataManager.I.GetString("offer.more_explained", _more), Node, DirectionFlag.Top | DirectionFlag.Bottom,
        $"{nameof(UISaleBadge)} {Node.Path}");
}
