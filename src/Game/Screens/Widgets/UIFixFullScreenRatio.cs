namespace Fernwick;

/// Covers the whole screen, whatever its shape, and keeps its own: what is too much lies outside.
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        var (size, screen) = (Node.Rect!.Size, new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight));
        Node.Rect.Size = size * Math.Max(screen.X / size.X, screen.Y / size.Y);
    }
}
