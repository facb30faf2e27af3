using System.Numerics;

namespace Engine;

/// <summary>A smooth way through points, walked at even speed (a Catmull-Rom spline).</summary>
public sealed class CurvedPath
{
    const int Resolution = 10;

    readonly Vector2[] _points;

    /// <summary>Distance from the start to each of the small steps between the points.</summary>
    readonly float[] _distances;

    public CurvedPath(params ReadOnlySpan<Vector2> points)
    {
        if (points.Length < 2) throw new ArgumentException("A path needs two points.", nameof(points));
        _points = points.ToArray();
        _distances = new float[(points.Length - 1) * Resolution + 1];
        var last = points[0];
        for (var i = 1; i < _distances.Length; i++)
        {
            var next = AtStep((float)i / Resolution);
            _distances[i] = _distances[i - 1] + Vector2.Distance(last, next);
            last = next;
        }
    }

    public float Length => _distances[^1];

    /// <summary>Returns the place after this part of the whole way, from 0 to 1.</summary>
    public Vector2 At(float part)
    {
        var distance = part * Length;
        if (distance <= 0) return _points[0];
        if (distance >= Length) return _points[^1];
        var after = Array.BinarySearch(_distances, distance);
        if (after < 0) after = ~after;
        return AtStep((after - (_distances[after] - distance) / (_distances[after] - _distances[after - 1])) / Resolution);
    }

    /// <summary>Returns the place at a step: 0 is the first point, 1 the second, and 1.5 lies between the second and the third.</summary>
    Vector2 AtStep(float step)
    {
        var i = Math.Min((int)step, _points.Length - 2);
        var t = step - i;
        Vector2 b = _points[i], c = _points[i + 1];
        // Beyond its ends, the way goes straight on.
        var a = i > 0 ? _points[i - 1] : 2 * b - c;
        var d = i + 2 < _points.Length ? _points[i + 2] : 2 * c - b;
        return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }
}
