namespace Fernwick;

/// A thing and how many of it, or for how long.
public sealed class UIRewardIcon : Component
{
    Image _icon = null!;
    Text _countText = null!;

    /// A clock beside what runs for a time.
    Node _timer = null!;

    /// Wide enough for what is written on it, such as a long time.
    readonly bool _growsWithText = false;
    const float TextGap = 14;

    public RewardItem Item { get; private set; }

    public void SetInfo(RewardItem item)
    {
        Item = item;
        _icon.Picture = item.Icon;
        _countText.Value = item.Count;
        _timer.Active = item.IsTimed;
        if (_growsWithText && Node.Rect is { } rect) rect.Size = rect.Size with { X = Math.Max(rect.Size.X, _countText.Measure().X + TextGap) };
    }
}
