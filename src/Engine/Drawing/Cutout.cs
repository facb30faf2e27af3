using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Shows the part of a picture that lies inside an outline, with a line along the edge.
/// Without a picture, fills the outline with a plain colour.</summary>
public sealed class Cutout : Drawable
{
    SKPath? _path, _line;
    (Raster Pixels, SKShader Shader)? _picture;

    public Cutout() => TakesPointer = true;

    public Picture? Picture { get; set; }

    /// <summary>Box that the whole picture would fill, in the node's units.</summary>
    public Box Whole
    {
        get;
        set => (field, _picture) = (value, null);
    }

    /// <summary>The outline as an SVG path, in the node's units, y upward. Several closed shapes may follow each other.</summary>
    public string Outline
    {
        get;
        set
        {
            if (field == value) return;
            (field, _path, _line) = (value, null, null);
        }
    } = "";

    public Color LineColor { get; set; } = Color.White;
    public float LineWidth { get; set; }

    /// <summary>Length of the line's dashes and of the gaps between them; 0 for a line without gaps.</summary>
    public float Dashes { get; set; }

    SKPath Path => _path ??= SKPath.ParseSvgPathData(Outline) ?? new();

    /// <summary>The line as a filled shape. Cached, because computing it for each frame would take longer than filling it.</summary>
    SKPath Line => _line ??= FindLine();

    SKPath FindLine()
    {
        using var gaps = Dashes > 0 ? SKPathEffect.CreateDash([Dashes, Dashes], 0) : null;
        using var pen = new SKPaint { Style = SKPaintStyle.Stroke, StrokeWidth = LineWidth, StrokeJoin = SKStrokeJoin.Round, PathEffect = gaps };
        return pen.GetFillPath(Path) ?? new();
    }

    public override Box Bounds
    {
        get
        {
            var bounds = Path.Bounds;
            return new Box(bounds.Left, bounds.Top, bounds.Width, bounds.Height).Expand(LineWidth / 2);
        }
    }

    public override bool Hits(Vector2 point) => Path.Contains(point.X, point.Y);

    protected internal override void Draw(Painter painter)
    {
        if (Picture is null) painter.Fill(Path, Color.White);
        else painter.Fill(Path, Picture, Whole, ref _picture);
        if (LineWidth > 0) painter.Fill(Line, LineColor);
    }
}
