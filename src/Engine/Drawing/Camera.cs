using System.Numerics;

namespace Engine;

/// Shows the nodes of its layers. Cameras draw one over another, by their order.
public sealed class Camera : Component
{
    public int Order { get; set; }

    /// Render layers that it shows, a bit for each.
    public int Mask { get; set; } = -1;

    /// World units from the middle to the upper edge. 0: a unit is a pixel and the origin the lower left corner, as the UI wants it.
    public float Size { get; set; }

    /// From the world to the screen's pixels, y upward.
    public Matrix3x2 WorldToScreen
    {
        get
        {
            if (Size <= 0) return Matrix3x2.Identity;
            var screen = World.Screen.Size;
            var at = Node.WorldPosition;
            var scale = screen.Y / (2 * Size);
            return new(scale, 0, 0, scale, screen.X / 2 - at.X * scale, screen.Y / 2 - at.Y * scale);
        }
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, WorldToScreen);
    public Vector2 ToWorld(Vector2 screen) => Matrix3x2.Invert(WorldToScreen, out var inverse) ? Vector2.Transform(screen, inverse) : Vector2.Zero;
    public Vector2 ToViewport(Vector2 world) => ToScreen(world) / World.Screen.Size;

    protected override void OnEnable() => World.DrawOrder.Cameras.Add(this);
    protected override void OnDisable() => World.DrawOrder.Cameras.Remove(this);
}
