namespace Fernwick;

public static partial class Common
{
    public static readonly Curve DEFAULT_CURVE = Curve.Parse("0 0, 1 1 Linear");

    // ---- places in a sequence that goes both ways: those behind the start are stored as complements

    public static int GetUnsignedIndex(int i) => i < 0 ? ~i : i;
    public static int GetSignedBackwardIndex(int u) => ~u;

    // ---- chance

    /// Any whole number from the first on, below the second, but not the third; all are equally likely.
    public static int GetRandomRangeExcept(int minInclusive, int maxExclusive, int except)
    {
        var number = World.Current.Random.Range(minInclusive, maxExclusive - 1);
        return number >= except ? number + 1 : number;
    }

    /// A to Y. There is never a Z.
    public static AlphabetID GetRandomAlphabetID() => (AlphabetID)World.Current.Random.Range((int)AlphabetID.A, (int)AlphabetID.Z);

    // ---- curves in space

    /// Points along a Bezier curve from the first to the last point, as many as there are segments, and one.
    public static List<Vector3> GetBezierCurvePath(IReadOnlyList<Vector3> points, int segmentCount)
    {
        var path = new List<Vector3> { points[0] };
        for (var j = 1; j < segmentCount; j++) path.Add(BezierAt(points, (float)j / segmentCount));
        path.Add(points[^1]);
        return path;
    }

    /// Between neighbours, then between the points found so, until one is left.
    static Vector3 BezierAt(IReadOnlyList<Vector3> points, float t)
    {
        Span<Vector3> between = stackalloc Vector3[points.Count];
        for (var i = 0; i < between.Length; i++) between[i] = points[i];
        for (var count = between.Length - 1; count > 0; count--)
        {
            for (var i = 0; i < count; i++) between[i] = Vector3.Lerp(between[i], between[i + 1], t);
        }
        return between[0];
    }
}
