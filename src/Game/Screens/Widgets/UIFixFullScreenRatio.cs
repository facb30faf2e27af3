namespace Fernwick;

/// Enlarges the node on a screen that is taller than it, so that it covers the whole height. On a wide screen, the scenery beside it goes on.
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        // The screens between them may be just opening, and smaller for a moment.
        var canvas = Node;
        while (canvas.Parent is { Rect: not null } parent) canvas = parent;
        Node.Scale *= Math.Max(1, canvas.Rect!.Size.Y / Node.Rect!.Size.Y);
    }
}
