using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    readonly SKPaint cutter = new() { BlendMode = SKBlendMode.DstIn, IsAntialias = true };
    readonly SKRoundRect round = new();

    /// The open masks that have a picture, from the outermost on. Each has a layer of the canvas.
    readonly Stack<Mask> layers = new();
    Mask? mask;
    Matrix3x2 view;

    /// Begins to draw what one camera shows, in this part of the surface.
    internal void BeginView(in Matrix3x2 worldToPixels, Box area)
    {
        view = worldToPixels;
        canvas.Save();
        canvas.ResetMatrix();
        canvas.ClipRect(ToSkia(area));
    }

    internal void EndView()
    {
        SetMask(null);
        Flush();
        canvas.Restore();
    }

    /// Cuts everything that is drawn from now on to this mask and those above it.
    internal void SetMask(Mask? next)
    {
        if (next == mask) return;
        Flush();
        if (mask is not null) Uncover();
        mask = next;
        if (next is null) return;
        canvas.Save();
        Cover(next);
    }

    void Cover(Mask by)
    {
        if (by.Above is not null) Cover(by.Above);
        if (!by.Enabled || by.Node.Rect?.Box is not { } box) return;
        canvas.SetMatrix(ToSkia(by.Node.WorldMatrix * view));
        var rect = ToSkia(box);
        if (by.CornerRadius <= 0) canvas.ClipRect(rect, SKClipOperation.Intersect, true);
        else
        {
            round.SetRect(rect, by.CornerRadius, by.CornerRadius);
            canvas.ClipRoundRect(round, SKClipOperation.Intersect, true);
        }
        if (by.Parts.Count > 0) canvas.ClipPath(by.Outline, SKClipOperation.Intersect, false);
        if (by.Picture is null) return;
        canvas.SaveLayer(rect, null);
        layers.Push(by);
    }

    void Uncover()
    {
        while (layers.TryPop(out var by))
        {
            CutTo(by.Picture!, by.Node.Rect!.Box, by.Node.WorldMatrix * view, SKBlendMode.DstIn);
            canvas.Restore();
        }
        canvas.Restore();
    }

    /// Draws a picture into the open layer with another blend mode.
    void CutTo(Picture picture, Box box, in Matrix3x2 toPixels, SKBlendMode blend)
    {
        SetPlace(toPixels, Color.White, false);
        SetBlend(blend);
        Draw(picture, box, Color.White);
        SetBlend(SKBlendMode.SrcOver);
    }

    // ---- sprite masks

    /// Everything that is drawn until `EndLayer` is seen only through the holes.
    internal void BeginLayer(Box bounds)
    {
        Direct().SaveLayer(ToSkia(bounds), null);
    }

    internal void EndLayer(Drawable drawable, IReadOnlyList<SpriteMask> holes)
    {
        Flush();
        // Draw all holes into one shape, which then cuts the layer.
        canvas.SaveLayer(cutter);
        material = null;
        for (var i = 0; i < holes.Count; i++)
            if (holes[i] is { Enabled: true, Picture: { } picture } hole && hole.Covers(drawable))
                CutTo(picture, hole.Bounds, hole.Node.WorldMatrix * view, SKBlendMode.SrcOver);
        Flush();
        canvas.Restore();
        canvas.Restore();
    }
}
