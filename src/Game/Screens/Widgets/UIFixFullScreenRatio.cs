namespace Fernwick;

/// Covers the whole screen, whatever its shape, and keeps its own: what is too much lies outside.
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        var (size, screen) = (Node.Rect!.Size, World.Screen.Size / Node.Parent!.WorldMatrix.M11);
        Node.Rect.Size = size * Math.Max(screen.X / size.X, screen.Y / size.Y);
    }
}
