namespace Fernwick;

/// <summary>Parts of a screen that slide out over its edges together, and back in.</summary>
public sealed class UISlidingParts : Component
{
    const float InSeconds = 0.35f, OutSeconds = 0.25f, Way = 620;

    readonly List<Node> _top = [], _bottom = [], _left = [], _right = [];

    /// <summary>Each part with its place and the direction in which it slides out.</summary>
    readonly List<(Node node, Vector2 home, Vector2 way)> _parts = [];

    public bool IsOut { get; private set; }

    protected override void OnCreate()
    {
        Add(_top, Vector2.UnitY);
        Add(_bottom, -Vector2.UnitY);
        Add(_left, -Vector2.UnitX);
        Add(_right, Vector2.UnitX);
    }

    void Add(List<Node> nodes, Vector2 way)
    {
        foreach (var node in nodes) _parts.Add((node, node.AddRect().AnchoredPosition, way));
    }

    protected override void OnEnable() => World.Screen.Resized += StayOut;
    protected override void OnDisable() => World.Screen.Resized -= StayOut;

    void StayOut()
    {
        if (IsOut) Put(false);
    }

    /// <summary>Returns the place of a part on the screen, or outside. In a wide window, the parts at the sides have farther to slide.</summary>
    static Vector2 PlaceOf(Vector2 home, Vector2 way, bool isIn) =>
        isIn ? home : home + way * (Way + Math.Abs(way.X) * (UIManager.I.ScreenWidth - UIManager.I.ScreenSafeAreaWidth) / 2);

    /// <summary>Moves the parts without animation.</summary>
    public void Put(bool isIn)
    {
        IsOut = !isIn;
        World.Tweens.Kill(this);
        foreach (var (node, home, way) in _parts) node.AddRect().AnchoredPosition = PlaceOf(home, way, isIn);
    }

    /// <summary>Calls `look` with all moving parts at their final places:
    /// a finger aims at the place of a button, not at what slides past there.</summary>
    public static T AtFinalPlaces<T>(Node screen, Func<T> look)
    {
        var places = new List<(UIRect rect, Vector2 now)>();
        foreach (var parts in screen.FindAll<UISlidingParts>(false))
            foreach (var (node, home, way) in parts._parts)
            {
                var rect = node.AddRect();
                places.Add((rect, rect.AnchoredPosition));
                rect.AnchoredPosition = PlaceOf(home, way, !parts.IsOut);
            }
        var seen = look();
        foreach (var (rect, now) in places) rect.AnchoredPosition = now;
        return seen;
    }

    public Wait Slide(bool isIn)
    {
        IsOut = !isIn;
        World.Tweens.Kill(this);
        Tween last = default;
        foreach (var (node, home, way) in _parts)
            last = node.MoveAnchoredTo(PlaceOf(home, way, isIn), isIn ? InSeconds : OutSeconds).Ease(isIn ? Ease.OutBack : Ease.InQuad).Id(this);
        return last;
    }
}
