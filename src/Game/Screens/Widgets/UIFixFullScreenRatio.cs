namespace Fernwick;

/// Scales the node so that it covers the whole screen and keeps its own shape. The rest lies outside.
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        var (size, screen) = (Node.Rect!.Size, World.Screen.Size / Node.Parent!.WorldMatrix.M11);
        Node.Rect.Size = size * Math.Max(screen.X / size.X, screen.Y / size.Y);
    }
}
