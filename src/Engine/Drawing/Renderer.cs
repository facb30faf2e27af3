using System.Numerics;
using SkiaSharp;

namespace Engine;

/// Draws a world through its cameras. Each belongs to one surface and to the thread that made it.
public sealed class Renderer(World world, Surface surface) : IDisposable
{
    readonly Painter painter = new(surface.Gpu);

    /// What is left free by everything else.
    public Color Background { get; set; } = Color.Parse("1B1238");

    /// For pictures of a single frame: everything is made at its exact size at once.
    public bool IsStill { get => painter.IsStill; set => painter.IsStill = value; }

    public void Draw()
    {
        // Pictures that are seen for the first time are made first; then the frame is drawn whole.
        do DrawAll();
        while (painter.MakeMissing());
    }

    void DrawAll()
    {
        var canvas = surface.Begin();
        canvas.ResetMatrix();
        canvas.Clear(new SKColor(Background.ToArgb()));
        painter.Begin(canvas);
        DrawCameras();
        painter.Flush();
        surface.End();
    }

    void DrawCameras()
    {
        var view = new Box(0, 0, world.Screen.Size.X, world.Screen.Size.Y);
        foreach (var camera in world.DrawOrder.CamerasInOrder)
        {
            // Skia's y grows downward.
            var toScreen = camera.WorldToScreen;
            var toPixels = toScreen * new Matrix3x2(1, 0, 0, -1, 0, view.Height);
            foreach (ref readonly var entry in world.DrawOrder.Entries)
            {
                var drawable = entry.Drawable;
                if ((1 << drawable.Node.Layer & camera.Mask) == 0 || !drawable.Enabled) continue;
                var tint = drawable.Color.WithAlpha(drawable.Color.A * OpacityOf(entry.Group));
                if (tint.A <= 0) continue;
                var place = drawable.Node.WorldMatrix;
                if (!drawable.Bounds.Transform(place * toScreen).Overlaps(view)) continue;
                painter.SetPlace(place * toPixels, tint, drawable.Glows);
                painter.SetMask(entry.Mask, toPixels);
                try
                {
                    drawable.Draw(painter);
                }
                catch (Exception e)
                {
                    Log.Error("Drawing", $"{drawable} can't be drawn and is switched off.", e);
                    drawable.Enabled = false;
                }
            }
            painter.SetMask(null, toPixels);
        }
    }

    static float OpacityOf(Group? group)
    {
        var opacity = 1f;
        for (; group is not null; group = group.Node.Parent?.FindUp<Group>()) opacity *= group.Enabled ? group.Alpha : 1;
        return opacity;
    }

    public void Dispose() => painter.Dispose();
}
