using System.Globalization;
using System.Text;

namespace Fernwick;

/// <summary>Cuts a picture into pieces that hold on to each other.</summary>
public readonly record struct JigsawCut(int Width, int Height, Vector2 CellSize)
{
    /// <summary>A side of a piece with its knob, from (0, 0) to (1, 0), as four Bézier curves.</summary>
    static readonly Vector2[] _side =
    [
        new(0.2f, 0.03f), new(0.46f, 0.04f), new(0.39f, 0.06f), new(0.3f, 0.15f), new(0.34f, 0.25f), new(0.5f, 0.25f),
        new(0.66f, 0.25f), new(0.7f, 0.15f), new(0.61f, 0.06f), new(0.54f, 0.04f), new(0.8f, 0.03f), new(1, 0),
    ];

    /// <summary>Returns the middle of a cell, relative to the middle of the picture. Cell 0 is at the upper left.</summary>
    public Vector2 GetPlace(int cell) => new Vector2(cell % Width - (Width - 1) / 2f, (Height - 1) / 2f - cell / Width) * CellSize;

    /// <summary>Returns the bounds of the whole picture, relative to the middle of a piece.</summary>
    public Box GetWhole(int piece)
    {
        var size = CellSize * new Vector2(Width, Height);
        var corner = -GetPlace(piece) - size / 2;
        return new(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>Returns the cell at this position, or -1 beside the picture.</summary>
    public int GetCell(Vector2 place)
    {
        var at = place * new Vector2(1, -1) / CellSize + new Vector2(Width, Height) / 2;
        return at is { X: >= 0, Y: >= 0 } && at.X < Width && at.Y < Height ? (int)at.X + (int)at.Y * Width : Numbers.InvalidIndex;
    }

    /// <summary>Returns the outline of several pieces in their places, as an SVG path.</summary>
    public string GetOutline(IEnumerable<int> pieces)
    {
        var path = new StringBuilder();
        foreach (var piece in pieces) AddOutline(path, piece, GetPlace(piece));
        return path.ToString();
    }

    /// <summary>Returns the outline of one piece round its own middle, as an SVG path.</summary>
    public string GetOutline(int piece)
    {
        var path = new StringBuilder();
        AddOutline(path, piece, Vector2.Zero);
        return path.ToString();
    }

    void AddOutline(StringBuilder path, int piece, Vector2 middle)
    {
        var (x, y, half) = (piece % Width, piece / Width, CellSize / 2);
        Vector2 upperLeft = middle + new Vector2(-half.X, half.Y), upperRight = middle + half, lowerRight = middle + new Vector2(half.X, -half.Y),
            lowerLeft = middle - half;
        path.Append(CultureInfo.InvariantCulture, $"M{upperLeft.X:0.#} {upperLeft.Y:0.#}");
        AddSide(path, upperLeft, upperRight, GetKnob(x, y, y, Height));
        AddSide(path, upperRight, lowerRight, GetKnob(x + 1, y + 7, x + 1, Width));
        AddSide(path, lowerRight, lowerLeft, -GetKnob(x, y + 1, y + 1, Height));
        AddSide(path, lowerLeft, upperLeft, -GetKnob(x, y + 7, x, Width));
        path.Append('Z');
    }

    /// <summary>Returns which of two neighbours has the knob: 1 or -1, or 0 at the edge of the picture.</summary>
    static int GetKnob(int x, int y, int line, int lines) => line == 0 || line == lines ? 0 : (x * 5 + y * 3 + x * y) % 4 < 2 ? 1 : -1;

    static void AddSide(StringBuilder path, Vector2 from, Vector2 to, int knob)
    {
        if (knob == 0)
        {
            path.Append(CultureInfo.InvariantCulture, $"L{to.X:0.#} {to.Y:0.#}");
            return;
        }
        var way = to - from;
        var outward = new Vector2(-way.Y, way.X) * knob;
        for (var i = 0; i < _side.Length; i++)
        {
            var point = from + way * _side[i].X + outward * _side[i].Y;
            path.Append(i % 3 == 0 ? 'C' : ' ').Append(CultureInfo.InvariantCulture, $"{point.X:0.#} {point.Y:0.#}");
        }
    }
}
