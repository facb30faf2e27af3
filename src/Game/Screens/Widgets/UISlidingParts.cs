namespace Fernwick;

/// Parts of a screen that leave over its edges together, and come back the same way.
public sealed class UISlidingParts : Component
{
    const float InSeconds = 0.35f, OutSeconds = 0.25f, Way = 620;

    readonly List<Node> _top = [], _bottom = [], _left = [], _right = [];

    /// Each with the place where it belongs, and the one out of sight.
    readonly List<(Node node, Vector2 home, Vector2 away)> _parts = [];

    protected override void OnCreate()
    {
        Add(_top, new(0, Way));
        Add(_bottom, new(0, -Way));
        Add(_left, new(-Way, 0));
        Add(_right, new(Way, 0));
    }

    void Add(List<Node> nodes, Vector2 way)
    {
        foreach (var node in nodes) _parts.Add((node, node.AddRect().AnchoredPosition, node.AddRect().AnchoredPosition + way));
    }

    /// At once.
    public void Put(bool isIn)
    {
        World.Tweens.Kill(this);
        foreach (var (node, home, away) in _parts) node.AddRect().AnchoredPosition = isIn ? home : away;
    }

    public Wait Slide(bool isIn)
    {
        World.Tweens.Kill(this);
        Tween last = default;
        foreach (var (node, home, away) in _parts)
            last = node.MoveAnchoredTo(isIn ? home : away, isIn ? InSeconds : OutSeconds).Ease(isIn ? Ease.OutBack : Ease.InQuad).Id(this);
        return last;
    }
}
