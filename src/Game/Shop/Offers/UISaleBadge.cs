namespace Fernwick;

/// How much more there is in an offer than the same money brings piece by piece. A touch says so in words.
public sealed class UISaleBadge : Component
{
    readonly List<Text> _texts = [];
    int _more;

    /// The badges stand on the switch in the order of their IDs. Not there for an offer without a badge, or without anything to say.
    public void SetInfo(ShopItemData? item)
    {
        _more = item is { lobbySaleBadgeID: > 0 } ? PackageValue.GetMorePercent(item) : 0;
        Node.Active = _more > 0 && Node.Require<UIMultiToggle>().Select(item!.lobbySaleBadgeID - 1);
        foreach (var text in _texts) text.Value = StringDataManager.I.GetString("offer.more", _more);
    }

    void OnBtn() => UIMsgModeless.Show(StringDataManager.I.GetString("offer.more_explained", _more), Node, DirectionFlag.Top | DirectionFlag.Bottom,
        $"{nameof(UISaleBadge)} {Node.Path}");
}
