namespace Fernwick;

/// <summary>A cell of a board: x grows to the right, y grows upward.</summary>
public readonly record struct Coord(int x, int y)
{
    /// <summary>Factor of the row in the key of a cell: x + `KeyUnit` * y. Keys are used in arrays, maps and records.</summary>
    public const int KeyUnit = 100;

    [Field(0)] public readonly int x = x;
    [Field(1)] public readonly int y = y;

    public static readonly Coord zero = new(0, 0);
    public static readonly Coord left = new(-1, 0);
    public static readonly Coord right = new(1, 0);
    public static readonly Coord down = new(0, -1);
    public static readonly Coord up = new(0, 1);
    public static readonly Coord max = new(int.MaxValue, int.MaxValue);
    public static readonly Coord min = new(int.MinValue, int.MinValue);

    public Coord Left() => new(x - 1, y);
    public Coord Right() => new(x + 1, y);
    public Coord Up() => new(x, y + 1);
    public Coord Down() => new(x, y - 1);

    /// <summary>Returns whether both cells share an edge.</summary>
    public bool IsSide(Coord other) => x == other.x && y - other.y is 1 or -1 || y == other.y && x - other.x is 1 or -1;

    public bool IsCorner(Coord other) => x - other.x is 1 or -1 && y - other.y is 1 or -1;

    public static bool IsSide(Coord coord1, Coord coord2) => coord1.IsSide(coord2);

    /// <summary>Returns the number of steps between two cells, without diagonal steps.</summary>
    public static int Distance(Coord coord1, Coord coord2) => Math.Abs(coord1.x - coord2.x) + Math.Abs(coord1.y - coord2.y);

    public static Coord GetFromIntKey(int key) => new(key % KeyUnit, key / KeyUnit);

    /// <summary>Returns `int.MinValue` for places left of the board or below it.</summary>
    public int MakeIntKey() => x < 0 || y < 0 ? int.MinValue : x + y * KeyUnit;

    public static Coord operator +(Coord a, Coord b) => new(a.x + b.x, a.y + b.y);
    public static Coord operator -(Coord a, Coord b) => new(a.x - b.x, a.y - b.y);
    public static Coord operator *(Coord coord, int factor) => new(coord.x * factor, coord.y * factor);
    public static Coord operator *(int factor, Coord coord) => coord * factor;
    public static Coord operator /(Coord coord, int divisor) => new(coord.x / divisor, coord.y / divisor);

    /// <summary>Same as `coord / divisor`: divides the coordinates by the number, in spite of the order.</summary>
    public static Coord operator /(int divisor, Coord coord) => coord / divisor;

    public override string ToString() => $"({x}, {y})";

    public static readonly Coord none = Coord.min;
}
