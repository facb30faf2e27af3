using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    internal void Draw(TextLayout text, in TextColors colors, bool changesOften)
    {
        var target = Direct();
        // Where letters and outline lie over each other, half of both would be neither.
        var fades = colors.HasOutline && tint.A < 1;
        if (fades)
        {
            var box = text.Bounds.Expand(text.Size * colors.OutlineWidth);
            paint.Color = new(Color.White.WithAlpha(tint.A).ToArgb());
            target.SaveLayer(ToSkia(box), paint);
        }
        text.Draw(target, paint, colors, fades ? tint.WithAlpha(1) : tint, changesOften);
        if (fades) target.Restore();
    }

    /// Until its end, everything moves by the shift and is seen only within the window.
    internal void BeginWindow(Box window, Vector2 shift)
    {
        var target = Direct();
        target.Save();
        target.ClipRect(ToSkia(window), SKClipOperation.Intersect, true);
        place = Matrix3x2.CreateTranslation(shift) * place;
    }

    internal void EndWindow()
    {
        Flush();
        canvas.Restore();
    }
}
