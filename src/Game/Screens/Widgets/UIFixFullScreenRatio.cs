namespace Fernwick;

/// Enlarges the node on a screen that is taller than it, so that it covers the whole height. On a wide screen, the scenery beside it goes on.
public sealed class UIFixFullScreenRatio : Component
{
    protected override void OnStart()
    {
        var height = World.Screen.Size.Y / Node.Parent!.WorldMatrix.M11;
        Node.Scale *= Math.Max(1, height / Node.Rect!.Size.Y);
    }
}
