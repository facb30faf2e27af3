namespace Fernwick;

/// <summary>Something that flies in an arc, faster and faster.</summary>
public abstract class AFlyingIcon : Component
{
    /// <summary>Seconds after which a flight counts as stuck and is ended.</summary>
    const double LongestFlight = 60;

    /// <summary>Number of straight pieces that make up the arc.</summary>
    int _segmentCount = 40;

    /// <summary>Distance of the arc from the straight line on the way, as a part of `_offsetUnit`.</summary>
    readonly Curve _offsetCurve = new(new Vector2(0, 0), new Vector2(0.4f, 1), new Vector2(1, 0));
    float _offsetUnit = 200;
    RangeFloat _offsetUnitRandomRange = new(120, 150);

    /// <summary>Speed at the start and at the end, in units of the parent per second.</summary>
    RangeFloat _speedRange = new(700, 2600);
    readonly Curve _speedCurve = new(new Vector2(0, 0), new Vector2(1, 1));
    readonly Curve _scaleCurve = new(new Vector2(0, 0), new Vector2(1, 1));

    // Seconds from one icon to the next if several start together. In large groups they are spread evenly over a fixed time.
    float _delay = 0.1f;
    int _countMaxForGroupDelay = 5;
    RangeFloat _delayAddRandomRange = new(-0.05f, 0.05f);

    /// <summary>Flies from one place in the world to another. `unit`: scales speed and arc for parents of another scale.</summary>
    protected IEnumerator<Wait> Fly(Vector2 worldFrom, Vector2 worldTo, Flight flight, float unit = 1)
    {
        var (startScale, endScale) = (flight.StartScale, flight.EndScale);
        var (from, to) = (Node.Parent!.ToLocal(worldFrom), Node.Parent.ToLocal(worldTo));
        var path = MakeWayPointList(from, to, unit * (flight.HasOwnBow ? _offsetUnitRandomRange.GetRandom() : _offsetUnit));
        var length = VectorExtensions.GetDistance(path);
        Node.Place(from);
        if (startScale != 0) Node.Scale = new(startScale);
        if (GetGroupDelay(flight.Index, flight.Count) is > 0 and var delay) yield return Wait.Seconds(delay);
        yield return Wait.NextFrame;

        var (next, flown, started) = (1, 0f, World.Clock.Now);
        while (next < path.Length)
        {
            var speed = (_speedRange.start + _speedCurve.At(length > 0 ? flown / length : 1) * _speedRange.GetLength()) * unit;
            var step = speed * World.Clock.Delta;
            flown += step;
            var place = Node.Position;
            while (next < path.Length && Vector2.Distance(place, path[next]) is var gap && gap <= step)
            {
                (place, step) = (path[next], step - gap);
                next++;
            }
            if (next < path.Length && step > 0) place += Vector2.Normalize(path[next] - place) * step;
            Node.Place(place);
            if (startScale != 0 || endScale != 0)
            {
                var part = _scaleCurve.At(Math.Min(1, length > 0 ? flown / length : 1));
                Node.Scale = new(float.Lerp(startScale == 0 ? 1 : startScale, endScale == 0 ? 1 : endScale, part));
            }
            if (World.Clock.Now - started > LongestFlight)
            {
                Log.Error("Level", $"{this} is stuck on its way from {from} to {to}.");
                break;
            }
            yield return Wait.NextFrame;
        }
    }

    /// <summary>Returns the points of an arc that always bends downwards. `offset`: its largest distance from the straight line.</summary>
    Vector2[] MakeWayPointList(Vector2 from, Vector2 to, float offset)
    {
        var path = new Vector2[Math.Max(1, _segmentCount) + 1];
        var way = to - from;
        var side = way.LengthSquared() > 0 ? Vector2.Normalize(new(-way.Y, way.X)) : Vector2.Zero;
        if (side.Y > 0) side = -side;
        for (var i = 0; i < path.Length; i++)
        {
            var part = i / (path.Length - 1f);
            path[i] = from + way * part + side * (_offsetCurve.At(part) * offset);
        }
        (path[0], path[^1]) = (from, to);
        return path;
    }

    float GetGroupDelay(int index, int count)
    {
        if (index <= 0) return 0;
        if (count < _countMaxForGroupDelay) return Math.Max(0, _delay * index + _delayAddRandomRange.GetRandom());
        return index / (count - 1f) * _delay * (_countMaxForGroupDelay - 1);
    }
}
