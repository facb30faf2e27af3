namespace Fernwick;

/// <summary>Functions for numbers and for random choices.</summary>
public static class Numbers
{
    // ---- the index that means "none"

    public const int InvalidIndex = -1;

    // ---- numbers

    public const int Permyriad = 10000;
    public const int PermyriadMedian = 5000;

    public static int GetUnsignedIndex(int i) => i < 0 ? ~i : i;
    public static int GetSignedBackwardIndex(int u) => ~u;

    /// <summary>Returns a random number from `minInclusive` to `maxExclusive` - 1, but not `except`. All are equally likely.</summary>
    public static int GetRandomRangeExcept(int minInclusive, int maxExclusive, int except)
    {
        var number = World.Current.Random.Range(minInclusive, maxExclusive - 1);
        return number >= except ? number + 1 : number;
    }

    /// <summary>Returns the points of a Bézier curve that divide it into this number of segments, including both ends.</summary>
    public static List<Vector3> GetBezierCurvePath(IReadOnlyList<Vector3> points, int segmentCount)
    {
        var path = new List<Vector3> { points[0] };
        for (var j = 1; j < segmentCount; j++) path.Add(BezierAt(points, (float)j / segmentCount));
        path.Add(points[^1]);
        return path;
    }

    /// <summary>Interpolates between neighbours, then between the results, until one point is left.</summary>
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

    /// <summary>Returns a random index. An index with a higher weight is more likely. Returns -1 if all weights are 0.</summary>
    public static int DrawByWeight(ReadOnlySpan<int> weights)
    {
        var total = 0;
        foreach (var weight in weights) total += weight;
        if (total <= 0) return InvalidIndex;
        var drawn = World.Current.Random.Range(0, total);
        for (var i = 0; i < weights.Length; i++)
        {
            drawn -= weights[i];
            if (drawn < 0) return i;
        }
        return InvalidIndex;
    }
}
