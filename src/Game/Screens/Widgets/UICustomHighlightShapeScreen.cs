namespace Fernwick;

public enum HighlightShapeType { None = 0, Rect = 1, Circle = 2 }

/// Darkens the whole screen except for a few places, which alone can be touched.
public sealed class UICustomHighlightShapeScreen : SingletonComponent<UICustomHighlightShapeScreen>
{
    /// In screen pixels, as all places of the UI.
    public class HighlightShapeDataBase
    {
        public HighlightShapeType shapeType;
        public Vector2 center, size;
    }

    public sealed class RectHighlightShapeData : HighlightShapeDataBase
    {
        public float cornerRadius;
    }

    Node _panel = null!;

    /// One for each shape that can be shown at once, a hole with its frames.
    readonly List<UIHighlightShape> _shapes = [];

    public int MostShapes => _shapes.Count;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideScreen();
    }

    /// Without shapes, everything is dark. What has no room any more is left out.
    /// Or nothing is dark, and golden frames alone show the places.
    public void ShowScreen(IReadOnlyList<HighlightShapeDataBase> shapes, bool blocksTouches = true, bool isDark = true)
    {
        var curtain = _panel.Require<Curtain>();
        (curtain.Enabled, curtain.TakesPointer) = (isDark, isDark && blocksTouches);
        for (var i = 0; i < _shapes.Count; i++) _shapes[i].Show(i < shapes.Count ? shapes[i] : null);
        _panel.Active = true;
    }

    public bool IsLit(Vector2 place) => _panel.Active && _shapes.Exists(shape => shape.Node.Active && shape.Node.Rect!.WorldBox.Contains(place));

    public void HideScreen() => _panel.Active = false;
}

public sealed class UIHighlightShape : Component
{
    Node _rectFrame = null!, _roundFrame = null!;

    internal void Show(UICustomHighlightShapeScreen.HighlightShapeDataBase? shape)
    {
        Node.Active = shape is { shapeType: not HighlightShapeType.None };
        if (shape is null) return;
        var scale = Node.Parent!.WorldMatrix.M11;
        Node.Rect!.Size = shape.size / scale;
        Node.WorldPosition = shape.center;
        var hole = Node.Require<Hole>();
        hole.IsRound = shape.shapeType == HighlightShapeType.Circle;
        hole.CornerRadius = shape is UICustomHighlightShapeScreen.RectHighlightShapeData rect ? rect.cornerRadius / scale : 0;
        (_rectFrame.Active, _roundFrame.Active) = (!hole.IsRound, hole.IsRound);
    }
}
