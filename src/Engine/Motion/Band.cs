using System.Numerics;

namespace Engine;

/// <summary>A strip of a picture along points.</summary>
public abstract class Band : Drawable
{
    Vertex[] _vertices = [];
    int _quads;

    public Picture? Picture { get; set; }
    public float Width { get; set; } = 10;

    /// <summary>Factor for the width, and colour, from the first point of the band (0) to its last (1).</summary>
    public Curve? Widths { get; set; }
    public Curve? Colors { get; set; }

    /// <summary>Length after which the picture begins again; 0 stretches it over the whole band.</summary>
    public float Repeat { get; set; }

    public override Box Bounds => Shape;
    public override bool Hits(Vector2 point) => false;

    protected Box Shape { get; private set; }

    protected internal override void Draw(Painter painter)
    {
        if (Picture is not null && _quads > 0)
            painter.DrawAt(Picture, _vertices.AsSpan(0, 4 * _quads), Quads.Triangles(_quads), Width / Picture.Size.Y);
    }

    /// <summary>Builds the band along these points, in units of its node.</summary>
    protected void Lay(ReadOnlySpan<Vector2> points)
    {
        (_quads, Shape) = (0, default);
        var total = 0f;
        for (var i = 1; i < points.Length; i++) total += Vector2.Distance(points[i - 1], points[i]);

        // Cut the band at each point, and wherever the picture begins again.
        var tile = Repeat > 0 ? Repeat : total;
        float start = 0, walked = 0, tileStart = 0;
        for (var i = 1; i < points.Length; i++)
        {
            var length = Vector2.Distance(points[i - 1], points[i]);
            Vector2 side = SideAt(points, i - 1), nextSide = SideAt(points, i);
            while (walked < start + length && _quads < Quads.Most)
            {
                var end = Math.Min(start + length, tileStart + tile);
                if (_vertices.Length < 4 * (_quads + 1)) Array.Resize(ref _vertices, Math.Max(16, 2 * _vertices.Length));
                var corners = _vertices.AsSpan(4 * _quads++, 4);
                float from = (walked - start) / length, to = (end - start) / length;
                (corners[0], corners[3]) = Cut(Vector2.Lerp(points[i - 1], points[i], from), Vector2.Lerp(side, nextSide, from),
                    walked / total, (walked - tileStart) / tile);
                (corners[1], corners[2]) = Cut(Vector2.Lerp(points[i - 1], points[i], to), Vector2.Lerp(side, nextSide, to),
                    end / total, (end - tileStart) / tile);
                walked = end;
                if (walked >= tileStart + tile) tileStart += tile;
            }
            start += length;
            walked = start;
        }
    }

    (Vertex Lower, Vertex Upper) Cut(Vector2 middle, Vector2 side, float part, float picture)
    {
        side *= Width / 2 * (Widths?.At(part) ?? 1);
        Color color = Colors?.ValueAt(part) ?? Engine.Color.White;
        var edge = Box.FromCorners(middle - side, middle + side);
        Shape = _quads == 1 && part == 0 ? edge : Shape.Union(edge);
        return (new(middle - side, new(picture, 0), color), new(middle + side, new(picture, 1), color));
    }

    /// <summary>Returns the direction to the left of the band at a point: halfway between those before and after it.</summary>
    static Vector2 SideAt(ReadOnlySpan<Vector2> points, int i)
    {
        var way = Vector2.Zero;
        if (i > 0 && points[i] != points[i - 1]) way += Vector2.Normalize(points[i] - points[i - 1]);
        if (i < points.Length - 1 && points[i + 1] != points[i]) way += Vector2.Normalize(points[i + 1] - points[i]);
        return way == Vector2.Zero ? way : Vector2.Normalize(new(-way.Y, way.X));
    }
}
