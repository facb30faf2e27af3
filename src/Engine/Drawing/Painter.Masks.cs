using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    readonly SKPaint _cutter = new() { BlendMode = SKBlendMode.DstIn, IsAntialias = true };
    readonly SKRoundRect _round = new();

    /// <summary>The open masks that have a picture, from the outermost on. Each has a layer of the canvas.</summary>
    readonly Stack<Mask> _layers = new();
    Mask? _mask;
    Matrix3x2 _view;

    /// <summary>Begins to draw what one camera shows, in this part of the surface.</summary>
    internal void BeginView(in Matrix3x2 worldToPixels, Box area)
    {
        _view = worldToPixels;
        _canvas.Save();
        _canvas.ResetMatrix();
        _canvas.ClipRect(ToSkia(area));
    }

    internal void EndView()
    {
        SetMask(null);
        Flush();
        _canvas.Restore();
    }

    /// <summary>Cuts everything that is drawn from now on to this mask and those above it.</summary>
    internal void SetMask(Mask? next)
    {
        if (next == _mask) return;
        Flush();
        if (_mask is not null) Uncover();
        _mask = next;
        if (next is null) return;
        _canvas.Save();
        Cover(next);
    }

    void Cover(Mask by)
    {
        if (by.Above is not null) Cover(by.Above);
        if (!by.Enabled || by.Node.Rect?.Box is not { } box) return;
        _canvas.SetMatrix(ToSkia(by.Node.WorldMatrix * _view));
        var rect = ToSkia(box);
        if (by.CornerRadius <= 0) _canvas.ClipRect(rect, SKClipOperation.Intersect, true);
        else
        {
            _round.SetRect(rect, by.CornerRadius, by.CornerRadius);
            _canvas.ClipRoundRect(_round, SKClipOperation.Intersect, true);
        }
        if (by.Parts.Count > 0) _canvas.ClipPath(by.Outline, SKClipOperation.Intersect, false);
        if (by.Picture is null) return;
        _canvas.SaveLayer(rect, null);
        _layers.Push(by);
    }

    void Uncover()
    {
        while (_layers.TryPop(out var by))
        {
            DrawIntoLayer(by.Picture!, by.Node.Rect!.Box, by.Node.WorldMatrix * _view, SKBlendMode.DstIn);
            _canvas.Restore();
        }
        _canvas.Restore();
    }

    /// <summary>Draws a picture into the open layer. With `DstIn`, cuts the layer to the picture.</summary>
    void DrawIntoLayer(Picture picture, Box box, in Matrix3x2 toPixels, SKBlendMode blend)
    {
        SetPlace(toPixels, Color.White, false);
        SetBlend(blend);
        Draw(picture, box, Color.White);
        SetBlend(SKBlendMode.SrcOver);
    }

    // ---- sprite masks

    /// <summary>Begins a layer for a masked sprite. `EndLayer` cuts the layer to the holes of the sprite masks.</summary>
    internal void BeginLayer(Box bounds) => Direct().SaveLayer(ToSkia(bounds), null);

    internal void EndLayer(Drawable drawable, IReadOnlyList<SpriteMask> holes)
    {
        Flush();
        // Draw all holes into one shape, which then cuts the layer.
        _canvas.SaveLayer(_cutter);
        _material = null;
        for (var i = 0; i < holes.Count; i++)
            if (holes[i] is { Enabled: true, Picture: { } picture } hole && hole.Covers(drawable))
                DrawIntoLayer(picture, hole.Bounds, hole.Node.WorldMatrix * _view, SKBlendMode.SrcOver);
        Flush();
        _canvas.Restore();
        _canvas.Restore();
    }
}
