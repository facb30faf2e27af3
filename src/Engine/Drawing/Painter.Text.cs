using System.Numerics;
using SkiaSharp;

namespace Engine;

public sealed partial class Painter
{
    internal void Draw(TextLayout text, in TextColors colors, bool changesOften)
    {
        var target = Direct();
        // Fade letters and outline together: otherwise the outline would shine through the letters.
        var fades = colors.HasOutline && _tint.A < 1;
        if (fades)
        {
            var box = text.Bounds.Expand(text.Size * colors.OutlineWidth);
            _paint.Color = new(Color.White.WithAlpha(_tint.A).ToArgb());
            target.SaveLayer(ToSkia(box), _paint);
        }
        text.Draw(target, _paint, colors, fades ? _tint.WithAlpha(1) : _tint, changesOften);
        if (fades) target.Restore();
    }

    /// <summary>Moves everything by `shift` until `EndWindow`, and shows it only within the window.</summary>
    internal void BeginWindow(Box window, Vector2 shift)
    {
        var target = Direct();
        target.Save();
        target.ClipRect(ToSkia(window), SKClipOperation.Intersect, true);
        _place = Matrix3x2.CreateTranslation(shift) * _place;
    }

    internal void EndWindow()
    {
        Flush();
        _canvas.Restore();
    }
}
