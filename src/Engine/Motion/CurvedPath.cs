using System.Numerics;

namespace Engine;

/// A smooth way through points, walked at even speed (a Catmull-Rom spline).
public sealed class CurvedPath
{
    const int Resolution = 10;

    readonly Vector2[] points;

    /// Distance from the start to each of the small steps between the points.
    readonly float[] distances;

    public CurvedPath(params ReadOnlySpan<Vector2> points)
    {
        if (points.Length < 2) throw new ArgumentException("A path needs two points.", nameof(points));
        this.points = points.ToArray();
        distances = new float[(points.Length - 1) * Resolution + 1];
        var last = points[0];
        for (var i = 1; i < distances.Length; i++)
        {
            var next = AtStep((float)i / Resolution);
            distances[i] = distances[i - 1] + Vector2.Distance(last, next);
            last = next;
        }
    }

    public float Length => distances[^1];

    /// Returns the place after this part of the whole way, from 0 to 1.
    public Vector2 At(float part)
    {
        var distance = part * Length;
        if (distance <= 0) return points[0];
        if (distance >= Length) return points[^1];
        var after = Array.BinarySearch(distances, distance);
        if (after < 0) after = ~after;
        return AtStep((after - (distances[after] - distance) / (distances[after] - distances[after - 1])) / Resolution);
    }

    /// Returns the place at a step: 0 is the first point, 1 the second, and 1.5 lies between the second and the third.
    Vector2 AtStep(float step)
    {
        var i = Math.Min((int)step, points.Length - 2);
        var t = step - i;
        Vector2 b = points[i], c = points[i + 1];
        // Beyond its ends, the way goes straight on.
        var a = i > 0 ? points[i - 1] : 2 * b - c;
        var d = i + 2 < points.Length ? points[i + 2] : 2 * c - b;
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }
}
