using System.Numerics;

namespace Engine;

/// <summary>Gives the drawables below it one sorting layer and order. On a node without UI parent it also fits that node to the screen.</summary>
public sealed class Canvas : Sorted
{
    /// <summary>The portrait area in which screens are authored. It stays whole and centred whatever shape the window has.</summary>
    public Vector2 ReferenceSize { get; set; } = new(1080, 1920);

    /// <summary>The only camera that draws the nodes below; null for the camera of the canvas above. Nodes on layers that this camera doesn't show
    /// are drawn by each camera that shows them, and so are all nodes if no canvas has a camera.</summary>
    public Camera? Camera { get; set; }

    public bool IsRoot => Node.Parent?.Rect is null;

    protected override void OnEnable()
    {
        if (!IsRoot) return;
        World.Screen.Resized += FitScreen;
        FitScreen();
    }

    protected override void OnDisable() => World.Screen.Resized -= FitScreen;

    /// <summary>Makes the node as high as the screen and as wide as the reference. Scenery may reach beyond it on both sides.</summary>
    void FitScreen()
    {
        var screen = World.Screen.Size;
        var scale = Math.Min(screen.X / ReferenceSize.X, screen.Y / ReferenceSize.Y);
        var rect = Node.AddRect();
        rect.Pivot = new(0.5f);
        rect.SizeDelta = new(ReferenceSize.X, screen.Y / scale);
        Node.Position = screen / 2;
        Node.Scale = new(scale);
        // Keep the camera on the middle of the canvas, which moves when the screen gets another size.
        if (Camera.Exists()) Camera.Node.WorldPosition = screen / 2;
    }
}
