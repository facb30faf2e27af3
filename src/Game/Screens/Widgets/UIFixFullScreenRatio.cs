namespace Fernwick;

/// <summary>Enlarges the node if the screen is taller, so that the node covers the whole height.</summary>
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        // Measure the canvas: the screens between it and this node may be smaller while they open.
        var canvas = Node;
        while (canvas.Parent is { Rect: not null } parent) canvas = parent;
        Node.Scale *= Math.Max(1, canvas.Rect!.Size.Y / Node.Rect!.Size.Y);
    }
}
