namespace Fernwick;

/// The parts of a reward side by side, smaller when they are many.
public sealed class UIRewardRow : Component
{
    /// One of them.
    Template _unit = null!;
    float _spacing = 16;
    readonly bool _isLeft = false;

    readonly List<UIRewardIcon> _icons = [];

    /// What they take up.
    public float Width => _icons.Count == 0 ? 0
        : MathF.Min(Node.Rect!.Size.X, (_icons[0].Node.Rect!.Size.X + _spacing) * _icons.Count - _spacing);

    public void SetInfo(GameRewardData? reward) => SetInfo(reward is null ? [] : RewardItems.GetRewardIconResultList(reward));

    public void SetInfo(IReadOnlyList<RewardItem> items)
    {
        foreach (var icon in _icons) icon.Node.Destroy();
        _icons.Clear();
        foreach (var item in items)
        {
            var icon = _unit.Instantiate(World, Node).Require<UIRewardIcon>();
            icon.SetInfo(item);
            _icons.Add(icon);
        }
        if (_icons.Count == 0) return;
        var (unit, room) = (_icons[0].Node.Rect!.Size, Node.Rect!.Size);
        var step = unit.X + _spacing;
        var scale = MathF.Min(1, MathF.Min((room.X + _spacing) / (step * _icons.Count), room.Y / unit.Y));
        for (var i = 0; i < _icons.Count; i++)
        {
            _icons[i].Node.Scale = new(scale);
            var x = _isLeft ? (i + 0.5f) * step * scale - room.X / 2 : (i - (_icons.Count - 1) / 2f) * step * scale;
            _icons[i].Node.Rect!.AnchoredPosition = new(x, 0);
        }
    }
}
