namespace Fernwick;

/// Rewards side by side. When there are more than it has room for, they are smaller.
public sealed class UIRewardRow : Component
{
    Template _item = null!;
    int _most = 4;
    readonly List<UIRewardIcon> _icons = [];

    /// The upper row holds no less than the lower one.
    public static void SetInfo(List<RewardItem> items, UIRewardRow upper, UIRewardRow lower)
    {
        upper.SetInfo(items[..((items.Count + 1) / 2)]);
        lower.SetInfo(items[((items.Count + 1) / 2)..]);
    }

    public void SetInfo(IReadOnlyList<RewardItem> items)
    {
        while (_icons.Count < items.Count) _icons.Add(_item.Instantiate(World, Node).Require<UIRewardIcon>());
        for (var i = 0; i < _icons.Count; i++)
        {
            _icons[i].Node.Active = i < items.Count;
            if (i < items.Count) _icons[i].SetInfo(items[i]);
        }
        Node.Scale = new(Math.Min(1, _most / (float)Math.Max(1, items.Count)));
    }
}
