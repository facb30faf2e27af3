using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    internal void Draw(TextLayout text, in TextColors colors, bool changesOften) => text.Draw(Direct(), paint, colors, tint, changesOften);

    /// A plain rectangle.
    public void Fill(Box box, Color color, float cornerRadius = 0)
    {
        var target = Direct();
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new((color * tint).ToArgb());
        if (cornerRadius > 0) target.DrawRoundRect(box.X, box.Y, box.Width, box.Height, cornerRadius, cornerRadius, paint);
        else target.DrawRect(box.X, box.Y, box.Width, box.Height, paint);
    }

    /// Until its end, everything moves by the shift and is seen only within the window.
    internal void BeginWindow(Box window, Vector2 shift)
    {
        var target = Direct();
        target.Save();
        target.ClipRect(new(window.X, window.Y, window.Right, window.Top), SKClipOperation.Intersect, true);
        place = Matrix3x2.CreateTranslation(shift) * place;
    }

    internal void EndWindow()
    {
        Flush();
        canvas.Restore();
    }
}
