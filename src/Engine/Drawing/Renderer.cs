using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws a world through its cameras. A renderer belongs to one surface, and to the thread that made it.</summary>
public sealed class Renderer : IDisposable
{
    readonly World _world;
    readonly Surface _surface;
    readonly Painter _painter;

    /// <summary>The world's whole screen fills the surface, also if their sizes differ.</summary>
    public Renderer(World world, Surface surface)
    {
        (_world, _surface) = (world, surface);
        _painter = new(surface.Gpu) { IsStill = surface.IsStill };
    }

    /// <summary>Colour where nothing else is drawn.</summary>
    public Color Background { get; set; } = Color.Parse("1B1238");

    /// <summary>The only camera that draws, for photographs; null for all cameras.</summary>
    public Camera? Only { get; set; }

    public void Draw()
    {
        // Make the pixels of pictures that are seen for the first time, and then draw the frame again.
        using (PixelBudget.Open())
            while (!TryDraw()) _painter.MakeMissing();
        _painter.Tidy(PixelBudget.MostFor(_surface.Size));
        // A photograph is smaller than the window: it must not lower the budget.
        if (Only is null) PixelBudget.Tidy(_surface.Size);
    }

    bool TryDraw()
    {
        var canvas = _surface.Begin();
        canvas.ResetMatrix();
        canvas.Clear(new SKColor(Background.ToArgb()));
        _painter.ScreenLength = Math.Max(_surface.Size.X, _surface.Size.Y);
        _painter.Begin(canvas);
        if (Only is not null) Draw(Only);
        else foreach (var camera in _world.DrawOrder.CamerasInOrder) Draw(camera);
        _surface.End(!_painter.IsMissing);
        return !_painter.IsMissing;
    }

    void Draw(Camera camera)
    {
        var screen = _world.Screen.Size;
        var scale = _surface.Size / screen;
        var toScreen = camera.WorldToScreen;
        // Skia's y grows downward.
        var toPixels = toScreen * new Matrix3x2(scale.X, 0, 0, -scale.Y, 0, _surface.Size.Y);
        var view = camera.Area;
        (Mask? mask, Box? seen) = (null, view);
        _painter.BeginView(toPixels, new(view.X * scale.X, _surface.Size.Y - view.Top * scale.Y, view.Width * scale.X, view.Height * scale.Y));
        foreach (ref readonly var entry in _world.DrawOrder.Entries)
        {
            var drawable = entry.Drawable;
            if (!drawable.Enabled || !entry.IsSeenBy(camera)) continue;
            var tint = entry.Group is { } group ? drawable.Color.WithAlpha(drawable.Color.A * group.Opacity) : drawable.Color;
            if (tint.A <= 0) continue;
            var place = drawable.Node.WorldMatrix;
            if (entry.Mask != mask) (mask, seen) = (entry.Mask, PartOf(view, entry.Mask, toScreen));
            if (seen is not { } part || !drawable.Bounds.Transform(place * toScreen).Overlaps(part)) continue;
            _painter.SetMask(entry.Mask);
            _painter.SetPlace(drawable, place * toPixels, tint);
            Draw(drawable);
        }
        _painter.EndView();
    }

    /// <summary>Returns the part of the view that can be seen through a mask and those above it; null if there is none.</summary>
    static Box? PartOf(Box? view, Mask? mask, in Matrix3x2 toScreen)
    {
        for (; mask is not null; mask = mask.Above)
            if (mask is { Enabled: true, Node.Rect.Box: var box }) view = view?.Cut(box.Transform(mask.Node.WorldMatrix * toScreen));
        return view;
    }

    void Draw(Drawable drawable)
    {
        var depth = _painter.Depth;
        try
        {
            drawable.Draw(_painter);
        }
        catch (Exception e)
        {
            Log.Error("Drawing", $"{drawable} can't be drawn and is switched off.", e);
            drawable.Enabled = false;
            _painter.ReturnTo(depth);
        }
    }

    /// <summary>Copies everything to the graphics card anew with the next frame.</summary>
    internal void RenewCopies() => _painter.RenewCopies();

    public void Dispose() => _painter.Dispose();
}
