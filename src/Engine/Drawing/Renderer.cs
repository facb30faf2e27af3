using System.Numerics;
using SkiaSharp;

namespace Engine;

/// Draws a world through its cameras. A renderer belongs to one surface, and to the thread that made it.
public sealed class Renderer : IDisposable
{
    readonly World world;
    readonly Surface surface;
    readonly Painter painter;

    /// The world's whole screen fills the surface, also if their sizes differ.
    public Renderer(World world, Surface surface)
    {
        (this.world, this.surface) = (world, surface);
        painter = new(surface.Gpu) { IsStill = surface.IsStill };
    }

    /// Colour where nothing else is drawn.
    public Color Background { get; set; } = Color.Parse("1B1238");

    /// If set, only this camera draws: for photographs.
    public Camera? Only { get; set; }

    public void Draw()
    {
        // Make the pixels of pictures that are seen for the first time, and then draw the frame again.
        using (PixelBudget.Open())
            while (!TryDraw()) painter.MakeMissing();
        painter.Tidy(PixelBudget.MostFor(surface.Size));
        // A photograph is smaller than the window: it must not lower the budget.
        if (Only is null) PixelBudget.Tidy(surface.Size);
    }

    bool TryDraw()
    {
        var canvas = surface.Begin();
        canvas.ResetMatrix();
        canvas.Clear(new SKColor(Background.ToArgb()));
        painter.ScreenLength = Math.Max(surface.Size.X, surface.Size.Y);
        painter.Begin(canvas);
        if (Only is not null) Draw(Only);
        else foreach (var camera in world.DrawOrder.CamerasInOrder) Draw(camera);
        surface.End(!painter.IsMissing);
        return !painter.IsMissing;
    }

    void Draw(Camera camera)
    {
        var screen = world.Screen.Size;
        var scale = surface.Size / screen;
        var toScreen = camera.WorldToScreen;
        // Skia's y grows downward.
        var toPixels = toScreen * new Matrix3x2(scale.X, 0, 0, -scale.Y, 0, surface.Size.Y);
        var view = camera.Area;
        (Mask? mask, Box? seen) = (null, view);
        painter.BeginView(toPixels, new(view.X * scale.X, surface.Size.Y - view.Top * scale.Y, view.Width * scale.X, view.Height * scale.Y));
        foreach (ref readonly var entry in world.DrawOrder.Entries)
        {
            var drawable = entry.Drawable;
            if (!drawable.Enabled || !entry.IsSeenBy(camera)) continue;
            var tint = entry.Group is { } group ? drawable.Color.WithAlpha(drawable.Color.A * group.Opacity) : drawable.Color;
            if (tint.A <= 0) continue;
            var place = drawable.Node.WorldMatrix;
            if (entry.Mask != mask) (mask, seen) = (entry.Mask, PartOf(view, entry.Mask, toScreen));
            if (seen is not { } part || !drawable.Bounds.Transform(place * toScreen).Overlaps(part)) continue;
            painter.SetMask(entry.Mask);
            painter.SetPlace(drawable, place * toPixels, tint);
            Draw(drawable);
        }
        painter.EndView();
    }

    /// Returns the part of the view that can be seen through a mask and those above it; null if there is none.
    static Box? PartOf(Box? view, Mask? mask, in Matrix3x2 toScreen)
    {
        for (; mask is not null; mask = mask.Above)
            if (mask is { Enabled: true, Node.Rect.Box: var box }) view = view?.Cut(box.Transform(mask.Node.WorldMatrix * toScreen));
        return view;
    }

    void Draw(Drawable drawable)
    {
        var depth = painter.Depth;
        try
        {
            drawable.Draw(painter);
        }
        catch (Exception e)
        {
            Log.Error("Drawing", $"{drawable} can't be drawn and is switched off.", e);
            drawable.Enabled = false;
            painter.ReturnTo(depth);
        }
    }

    public void Dispose() => painter.Dispose();
}
