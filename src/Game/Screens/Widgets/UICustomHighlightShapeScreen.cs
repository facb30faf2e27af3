namespace Fernwick;

public enum HighlightShapeType { None = 0, Rect = 1, Circle = 2 }

/// <summary>Darkens the screen except for a few places. Only these can be touched.</summary>
public sealed class UICustomHighlightShapeScreen : SingletonComponent<UICustomHighlightShapeScreen>
{
    /// <summary>Positions and sizes are in screen pixels, as world positions in the user interface are.</summary>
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

    /// <summary>Holes with their frames. Their number limits how many places can be shown.</summary>
    readonly List<UIHighlightShape> _shapes = [];

    public int MostShapes => _shapes.Count;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideScreen();
    }

    /// <summary>Darkens everything except these shapes; those beyond `MostShapes` are left out.
    /// Without `isDark`, only golden frames show the places.</summary>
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
