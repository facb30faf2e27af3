using System.Buffers;
using SkiaSharp;

namespace Engine;

/// <summary>Colours of the letters and of the outline behind them. The width is a part of the text size.</summary>
readonly record struct TextColors(Color Letters, Color Outline, float OutlineWidth)
{
    public bool HasOutline => OutlineWidth > 0 && Outline.A > 0;
}

sealed partial class TextLayout
{
    /// <summary>Letters of one colour and size. If `Letters` is null, the glyphs are drawn one by one.</summary>
    readonly record struct Part(SKTextBlob? Letters, Color? Color, float Scale);

    readonly List<Part> _parts = [];

    /// <summary>Draws on a canvas in the node's units, with y upward.
    /// `changesOften`: draws the glyphs one by one, because caching the letters would not pay.</summary>
    public void Draw(SKCanvas canvas, SKPaint paint, in TextColors colors, Color tint, bool changesOften)
    {
        if (_glyphs.Count == 0) return;
        if (_parts.Count == 0)
        {
            if (changesOften && _runs.Count == 1) _parts.Add(new(null, _runs[0].Look.Color, ScaleOf(0)));
            else BuildParts();
        }

        // Draw all outlines first, so that none covers a neighbour.
        if (colors.HasOutline)
        {
            paint.Style = SKPaintStyle.Stroke;
            paint.StrokeJoin = SKStrokeJoin.Round;
            foreach (var part in _parts) Draw(canvas, paint, part, colors.Outline * tint, colors.OutlineWidth * Size);
        }
        paint.Style = SKPaintStyle.Fill;
        foreach (var part in _parts) Draw(canvas, paint, part, (part.Color ?? colors.Letters) * tint, 0);
    }

    void Draw(SKCanvas canvas, SKPaint paint, in Part part, Color color, float stroke)
    {
        paint.Color = new(color.ToArgb());
        paint.StrokeWidth = stroke / part.Scale;
        canvas.Save();
        canvas.Scale(part.Scale, -part.Scale);
        if (part.Letters is not null) canvas.DrawText(part.Letters, 0, 0, paint);
        else DrawGlyphs(canvas, paint);
        canvas.Restore();
    }

    void DrawGlyphs(SKCanvas canvas, SKPaint paint)
    {
        foreach (var line in _lines)
        {
            var x = line.Origin.X;
            for (var i = line.Start; i < line.End; i++)
            {
                var at = PointOf(_glyphs[i], x, line.Origin.Y);
                canvas.DrawText(_runs[0].Font.Glyph(_glyphs[i].Id), at.X, at.Y, paint);
                x += _glyphs[i].Advance * Size;
            }
        }
    }

    /// <summary>Returns the factor from the units of a run's cached glyphs to the node's.</summary>
    float ScaleOf(int run) => Size * _runs[run].Look.Size / Font.DrawnSize;

    SKPoint PointOf(in Glyph glyph, float x, float y)
    {
        var scale = ScaleOf(glyph.Run);
        return new((x + glyph.Offset.X * Size) / scale, -(y + glyph.Offset.Y * Size) / scale);
    }

    void BuildParts()
    {
        var ids = ArrayPool<ushort>.Shared.Rent(_glyphs.Count + 1);
        var points = ArrayPool<SKPoint>.Shared.Rent(_glyphs.Count + 1);
        using var builder = new SKTextBlobBuilder();
        int run = 0, count = 0;
        for (var i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            var x = line.Origin.X;
            for (var at = line.Start; at < line.End; at++) Add(_glyphs[at]);
            if (i == _lines.Count - 1 && _dots is { } last) Add(last);

            void Add(in Glyph glyph)
            {
                if (glyph.Run != run) EndRun(glyph.Run);
                ids[count] = glyph.Id;
                points[count++] = PointOf(glyph, x, line.Origin.Y);
                x += glyph.Advance * Size;
            }
        }
        EndRun(-1);
        ArrayPool<ushort>.Shared.Return(ids);
        ArrayPool<SKPoint>.Shared.Return(points);

        void EndRun(int next)
        {
            if (count > 0) builder.AddPositionedRun(ids.AsSpan(0, count), _runs[run].Font.Drawn, points.AsSpan(0, count));
            count = 0;
            var look = _runs[run].Look;
            var goesOn = next >= 0 && _runs[next].Look.Color == look.Color && _runs[next].Look.Size == look.Size;
            if (!goesOn && builder.Build() is { } letters) _parts.Add(new(letters, look.Color, ScaleOf(run)));
            run = next;
        }
    }

    /// <summary>Frees the cached letters, which live outside the managed memory.</summary>
    public void DropParts()
    {
        foreach (var part in _parts) part.Letters?.Dispose();
        _parts.Clear();
    }
}
