namespace Fernwick;

/// How much more there is in an offer than the same money brings piece by piece. A touch says so in words.
public sealed class UISaleBadge : Component
{
    /// In the order of their IDs, which begin with 1.
    readonly List<Node> _badges = [];
    int _more;

    /// Not there for an offer without a badge, or without anything to say.
    public void SetInfo(ShopItemData? item)
    {
        _more = item is { lobbySaleBadgeID: > 0 } ? PackageValue.GetMorePercent(item) : 0;
        Node.Active = _more > 0;
        if (!Node.Active) return;
        if (item!.lobbySaleBadgeID > _badges.Count)
        {
            Log.Error("Shop", $"Not found ShopSaleBadgeIconData. ID : {item.lobbySaleBadgeID}");
            Node.Active = false;
        }
        for (var i = 0; i < _badges.Count; i++)
        {
            _badges[i].Active = i + 1 == item.lobbySaleBadgeID;
            _badges[i].Find<Text>()!.Value = StringDataManager.I.GetString("offer.more", _more);
        }
    }

    void OnBtn() => UIMsgModeless.Show(StringDataManager.I.GetString("offer.more_explained", _more), Node, DirectionFlag.Top | DirectionFlag.Bottom,
        $"{nameof(UISaleBadge)} {Node.Path}");
}
