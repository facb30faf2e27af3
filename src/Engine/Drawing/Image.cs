using System.Numerics;

namespace Engine;

public enum ImageFill { Whole, Right, Left, Up, Down, Clockwise, CounterClockwise }

/// <summary>A picture that fills its node's rectangle; without a picture, a plain colour.</summary>
public sealed partial class Image : Drawable
{
    public Image() => TakesPointer = true;

    public Picture? Picture { get; set; }

    /// <summary>Edges that keep their size when the picture is stretched (nine slices): in the picture's own units, times `SliceScale`.</summary>
    public Edges? Slice { get; set; }
    public float SliceScale { get; set; } = 1;

    /// <summary>Repeats the picture sideways at its own proportions instead of stretching it.</summary>
    public bool Repeats { get; set; }

    /// <summary>Draws the picture as large as fits into the rectangle without changing its proportions.</summary>
    public bool KeepsAspect { get; set; }

    /// <summary>Direction in which the picture fills up; `FillAmount` is the part that is shown.</summary>
    public ImageFill Fill { get; set; }
    public float FillAmount { get; set; } = 1;

    /// <summary>Angle at which a round fill begins: degrees from the top, clockwise.</summary>
    public float FillStart { get; set; }

    /// <summary>Radius of the rounded corners. Used only without a picture.</summary>
    public float CornerRadius { get; set; }

    public override Box Bounds
    {
        get
        {
            var box = Node.Rect?.Box ?? default;
            if (!KeepsAspect || Picture is null || box.Width <= 0 || box.Height <= 0) return box;
            var size = Picture.Size * Math.Min(box.Width / Picture.Size.X, box.Height / Picture.Size.Y);
            var corner = box.Center - size / 2;
            return new(corner.X, corner.Y, size.X, size.Y);
        }
    }

    protected internal override void Draw(Painter painter)
    {
        var box = Bounds;
        if (Picture is null) painter.Fill(box, Color.White, CornerRadius);
        else if (Slice is { } slice) DrawSliced(painter, Picture, box, slice);
        else if (Repeats) DrawRepeated(painter, Picture, box);
        else if (Fill == ImageFill.Whole) painter.Draw(Picture, box, Color.White);
        else DrawPart(painter, Picture, box);
    }

    /// <summary>The part that is shown, from (0, 0) to (1, 1) of the whole rectangle.</summary>
    Box FilledPart
    {
        get
        {
            var amount = Math.Clamp(FillAmount, 0, 1);
            return Fill switch
            {
                ImageFill.Right => new(0, 0, amount, 1),
                ImageFill.Left => new(1 - amount, 0, amount, 1),
                ImageFill.Up => new(0, 0, 1, amount),
                ImageFill.Down => new(0, 1 - amount, 1, amount),
                _ => new(0, 0, 1, 1),
            };
        }
    }

    /// <summary>Draws nine slices. A picture that is filled in part is shortened and keeps all its edges:
    /// so a bar has round ends at any length.</summary>
    void DrawSliced(Painter painter, Picture picture, Box box, Edges slice)
    {
        if (FillAmount <= 0 && Fill != ImageFill.Whole) return;
        // If the edges have no room, all of them shrink.
        var scale = Math.Min(SliceScale, Math.Min(box.Width / (slice.Left + slice.Right), box.Height / (slice.Top + slice.Bottom)));
        box = Shorten(box, new Vector2(slice.Left + slice.Right, slice.Top + slice.Bottom) * scale);
        ReadOnlySpan<float> x = [box.X, box.X + slice.Left * scale, box.Right - slice.Right * scale, box.Right];
        ReadOnlySpan<float> y = [box.Y, box.Y + slice.Bottom * scale, box.Top - slice.Top * scale, box.Top];
        ReadOnlySpan<float> u = [0, slice.Left / picture.Size.X, 1 - slice.Right / picture.Size.X, 1];
        ReadOnlySpan<float> v = [0, slice.Bottom / picture.Size.Y, 1 - slice.Top / picture.Size.Y, 1];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                var target = Between(x, y, column, row);
                if (target.Width > 0 && target.Height > 0) painter.DrawPart(picture, target, Between(u, v, column, row), scale);
            }
        }

        static Box Between(ReadOnlySpan<float> x, ReadOnlySpan<float> y, int column, int row) =>
            new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
    }

    Box Shorten(Box box, Vector2 edges)
    {
        var filled = FilledPart;
        var size = edges + (box.Size - edges) * new Vector2(filled.Width, filled.Height);
        return new(filled.X > 0 ? box.Right - size.X : box.X, filled.Y > 0 ? box.Top - size.Y : box.Y, size.X, size.Y);
    }

    void DrawRepeated(Painter painter, Picture picture, Box box)
    {
        var scale = box.Height / picture.Size.Y;
        var width = picture.Size.X * scale;
        for (var x = box.X; x < box.Right - 0.01f; x += width)
        {
            var part = Math.Min(1, (box.Right - x) / width);
            painter.DrawPart(picture, new(x, box.Y, part * width, box.Height), new(0, 0, part, 1), scale);
        }
    }

    void DrawPart(Painter painter, Picture picture, Box box)
    {
        if (FillAmount <= 0) return;
        if (Fill is ImageFill.Clockwise or ImageFill.CounterClockwise)
        {
            DrawPie(painter, picture, box, Math.Min(FillAmount, 1));
            return;
        }
        var part = FilledPart;
        painter.DrawPart(picture, new(box.X + part.X * box.Width, box.Y + part.Y * box.Height, part.Width * box.Width, part.Height * box.Height),
            part, box.Width / picture.Size.X);
    }

    /// <summary>Draws a part of the picture like a piece of a pie, as triangles round the middle.</summary>
    void DrawPie(Painter painter, Picture picture, Box box, float amount)
    {
        const int Steps = 32;
        Span<Vertex> fan = stackalloc Vertex[Steps + 2];
        Span<ushort> corners = stackalloc ushort[Steps * 3];
        fan[0] = At(new(0.5f));
        for (var i = 0; i <= Steps; i++)
        {
            var (sin, cos) = MathF.SinCos((amount * i / Steps * (Fill == ImageFill.Clockwise ? 1 : -1) + FillStart / 360) * MathF.Tau);
            // The points lie on the edge of the square, not on a circle: so the picture's corners are not lost.
            fan[i + 1] = At(new Vector2(0.5f) + new Vector2(sin, cos) * (0.5f / Math.Max(Math.Abs(sin), Math.Abs(cos))));
            if (i < Steps) (corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]) = (0, (ushort)(i + 1), (ushort)(i + 2));
        }
        painter.DrawAt(picture, fan, corners, box.Width / picture.Size.X);

        Vertex At(Vector2 point) => new(box.Min + point * box.Size, point, Color.White);
    }
}
