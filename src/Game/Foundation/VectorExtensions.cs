namespace Fernwick;

public static class VectorExtensions
{
    /// <summary>Returns where the vector points, seen from `pivot`. Both must have the length 1.</summary>
    public static VectorDirType GetVectorDirType(this Vector2 vector, Vector2 pivot)
    {
        var along = Vector2.Dot(vector, pivot);
        var isRight = pivot.X * vector.Y - pivot.Y * vector.X < 0;
        return along switch
        {
            1 => VectorDirType.Same,
            -1 => VectorDirType.Opposite,
            0 => isRight ? VectorDirType.Right : VectorDirType.Left,
            > 0 and < 1 => isRight ? VectorDirType.RightNear : VectorDirType.LeftNear,
            _ => isRight ? VectorDirType.RightFar : VectorDirType.LeftFar,
        };
    }

    /// <summary>Returns the vector, turned counter-clockwise by `angle` degrees.</summary>
    public static Vector2 RotateByAngle(this Vector2 vector, float angle) => vector.Rotate(float.DegreesToRadians(angle));

    /// <summary>Returns the vector, turned counter-clockwise by `angle` radians.</summary>
    public static Vector2 Rotate(this Vector2 vector, float angle)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new(vector.X * cos - vector.Y * sin, vector.Y * cos + vector.X * sin);
    }

    /// <summary>Returns the length of the path through these points.</summary>
    public static float GetDistance(this ReadOnlySpan<Vector2> points)
    {
        var length = 0f;
        for (var i = 1; i < points.Length; i++) length += Vector2.Distance(points[i - 1], points[i]);
        return length;
    }

    /// <summary>Returns the point where two lines meet, each given by two of its points. They must not be parallel.</summary>
    public static Vector2 GetCrossVertex(Vector2 l1p1, Vector2 l1p2, Vector2 l2p1, Vector2 l2p2)
    {
        var (way, other) = (l1p2 - l1p1, l2p2 - l2p1);
        return l1p1 + way * (Cross(l2p1 - l1p1, other) / Cross(way, other));
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    // ---- space, for things that are thrown: x and y lie on the board, x and z on the ground

    public static Vector2 ToXY(this Vector3 vector) => new(vector.X, vector.Y);
    public static Vector2 ToXZ(this Vector3 vector) => new(vector.X, vector.Z);
    public static Vector2 ToYZ(this Vector3 vector) => new(vector.Y, vector.Z);

    /// <summary>Returns the distance on the ground, without the height.</summary>
    public static float DistanceXZ(Vector3 a, Vector3 b) => Vector2.Distance(a.ToXZ(), b.ToXZ());

    /// <summary>Converts the position of a cell, whose numbers are whole.</summary>
    public static Coord ToCoord(this Vector3 place) => new((int)place.X, (int)place.Y);
    public static Coord ToCoord_XZ(this Vector3 place) => new((int)place.X, (int)place.Z);
    public static Vector3 ToVector3Int(this Coord coord) => new(coord.x, coord.y, 0);
    public static Vector3 ToVector3Int_XZ(this Coord coord) => new(coord.x, 0, coord.y);

    // ---- corners of a set of cells

    /// <summary>Returns the cell that is both lowest and furthest to the left.
    /// If there is none, returns a cell with no other one to its lower left.</summary>
    public static Coord GetMin(this List<Coord> list) => Outermost(list, Coord.min, 1);

    /// <summary>Returns the cell that is both highest and furthest to the right.
    /// If there is none, returns a cell with no other one to its upper right.</summary>
    public static Coord GetMax(this List<Coord> list) => Outermost(list, Coord.max, -1);

    static Coord Outermost(List<Coord> list, Coord ofNone, int sign)
    {
        if (list.Count == 0) return ofNone;
        var outermost = list[0];
        for (var i = list.Count - 1; i > 0; i--)
        {
            if (sign * list[i].x.CompareTo(outermost.x) <= 0 && sign * list[i].y.CompareTo(outermost.y) <= 0) outermost = list[i];
        }
        return outermost;
    }
}
