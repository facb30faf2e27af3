namespace Fernwick;

/// A thing and how many of it.
public sealed class UIRewardIcon : Component
{
    Image _icon = null!;
    Text _countText = null!;

    public void SetInfo(RewardItem item)
    {
        _icon.Picture = item.Icon;
        _countText.Value = item.Count;
    }
}
