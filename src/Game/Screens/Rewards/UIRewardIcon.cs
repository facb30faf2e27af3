namespace Fernwick;

/// A thing and how many of it, or for how long.
public sealed class UIRewardIcon : Component
{
    Image _icon = null!;
    Text _countText = null!;

    /// A clock beside what runs for a time.
    Node _timer = null!;

    public RewardItem Item { get; private set; }

    public void SetInfo(RewardItem item)
    {
        Item = item;
        _icon.Picture = item.Icon;
        _countText.Value = item.Count;
        _timer.Active = item.IsTimed;
    }
}
