using System.Numerics;

namespace Engine;

/// Gives all drawables below it one sorting layer and order. On a node without UI parent it also fits that node to the screen.
public sealed class Canvas : Component
{
    /// The portrait area in which screens are authored. It stays whole and centred whatever shape the window has.
    public Vector2 ReferenceSize { get; set; } = new(1080, 1920);

    public int SortingLayer
    {
        get;
        set
        {
            field = value;
            if (IsCreated) World.TreeChanged();
        }
    }

    public int SortingOrder
    {
        get;
        set
        {
            field = value;
            if (IsCreated) World.TreeChanged();
        }
    }

    public bool IsRoot => Node.Parent?.Rect is null;

    protected override void OnEnable()
    {
        if (!IsRoot) return;
        World.Screen.Resized += FitScreen;
        FitScreen();
    }

    protected override void OnDisable() => World.Screen.Resized -= FitScreen;

    void FitScreen()
    {
        var screen = World.Screen.Size;
        var scale = Math.Min(screen.X / ReferenceSize.X, screen.Y / ReferenceSize.Y);
        var rect = Node.AddRect();
        rect.Pivot = new(0.5f);
        rect.SizeDelta = new(ReferenceSize.X, screen.Y / scale);
        Node.Position = screen / 2;
        Node.Scale = new(scale);
    }
}
