using System.Numerics;

namespace Engine;

/// Gives the drawables below it one sorting layer and order. On a node without UI parent it also fits that node to the screen.
public sealed class Canvas : Sorted
{
    /// The portrait area in which screens are authored. It stays whole and centred whatever shape the window has.
    public Vector2 ReferenceSize { get; set; } = new(1080, 1920);

    /// Draws what lies below, as far as it shows the layers there; other cameras leave that
    /// out. Without one, every camera that shows a layer draws it.
    public Camera? Camera { get; set; }

    public bool IsRoot => Node.Parent?.Rect is null;

    protected override void OnEnable()
    {
        if (!IsRoot) return;
        World.Screen.Resized += FitScreen;
        FitScreen();
    }

    protected override void OnDisable() => World.Screen.Resized -= FitScreen;

    /// As high as the screen, as wide as the reference: scenery may reach beyond it on both sides.
    void FitScreen()
    {
        var screen = World.Screen.Size;
        var scale = Math.Min(screen.X / ReferenceSize.X, screen.Y / ReferenceSize.Y);
        var rect = Node.AddRect();
        rect.Pivot = new(0.5f);
        rect.SizeDelta = new(ReferenceSize.X, screen.Y / scale);
        Node.Position = screen / 2;
        Node.Scale = new(scale);
        // However large it shows the canvas, it looks at its middle.
        if (Camera.Exists()) Camera.Node.WorldPosition = screen / 2;
    }
}
