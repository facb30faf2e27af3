using System.Numerics;

namespace Engine;

/// <summary>Shows the nodes of its layers.</summary>
public sealed class Camera : Component
{
    /// <summary>Cameras draw from the lowest order to the highest, each over those before it.</summary>
    public int Order { get; set; }

    /// <summary>The render layers that this camera shows, a bit for each.</summary>
    public int Mask { get; set; } = -1;

    /// <summary>World units from the middle to the upper edge of the view.
    /// 0 is for the UI: a unit is a pixel, and the origin lies at the lower left corner.</summary>
    public float Size { get; set; }

    /// <summary>The part of the screen that the camera fills, from (0, 0) at the lower left to (1, 1).</summary>
    public Box Viewport { get; set; } = new(0, 0, 1, 1);

    /// <summary>The viewport in pixels of the screen.</summary>
    internal Box Area
    {
        get
        {
            var screen = World.Screen.Size;
            return new(Viewport.X * screen.X, Viewport.Y * screen.Y, Viewport.Width * screen.X, Viewport.Height * screen.Y);
        }
    }

    /// <summary>Converts world units to pixels of the screen, y upward.</summary>
    public Matrix3x2 WorldToScreen
    {
        get
        {
            if (Size <= 0) return Matrix3x2.Identity;
            var scale = Area.Height / (2 * Size);
            var shift = Area.Center - Node.WorldPosition * scale;
            return new(scale, 0, 0, scale, shift.X, shift.Y);
        }
    }

    public Vector2 ToScreen(Vector2 world) => Vector2.Transform(world, WorldToScreen);
    public Vector2 ToWorld(Vector2 screen) => Matrix3x2.Invert(WorldToScreen, out var inverse) ? Vector2.Transform(screen, inverse) : Vector2.Zero;

    protected override void OnEnable() => World.DrawOrder.Cameras.Add(this);
    protected override void OnDisable() => World.DrawOrder.Cameras.Remove(this);
}
