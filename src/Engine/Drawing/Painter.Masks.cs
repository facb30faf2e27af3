using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    Mask? mask;

    /// Everything until the next call is cut to this mask and those above it.
    internal void SetMask(Mask? next, in Matrix3x2 toPixels)
    {
        if (next == mask) return;
        Flush();
        if (mask is not null) canvas.Restore();
        mask = next;
        if (mask is null) return;
        canvas.Save();
        for (var above = mask; above is not null; above = above.Node.Parent?.FindUp<Mask>()) Cut(above, above.Node.WorldMatrix * toPixels);
    }

    void Cut(Mask by, in Matrix3x2 toPixels)
    {
        if (by.Node.Rect?.Box is not { } box) return;
        canvas.SetMatrix(new SKMatrix(toPixels.M11, toPixels.M21, toPixels.M31, toPixels.M12, toPixels.M22, toPixels.M32, 0, 0, 1));
        var rect = new SKRect(box.X, box.Y, box.Right, box.Top);
        if (by.CornerRadius <= 0) canvas.ClipRect(rect, SKClipOperation.Intersect, true);
        else
        {
            using var round = new SKRoundRect(rect, by.CornerRadius);
            canvas.ClipRoundRect(round, SKClipOperation.Intersect, true);
        }
    }
}
