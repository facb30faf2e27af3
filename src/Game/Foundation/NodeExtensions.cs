namespace Fernwick;

public static class NodeExtensions
{
    /// <summary>Returns the box around everything that is drawn below this node.
    /// If there is nothing, the box is empty, in the middle of the world.</summary>
    public static Box GetWorldBounds(this Node node)
    {
        Box? bounds = null;
        foreach (var drawable in node.FindAll<Drawable>(false)) bounds = bounds?.Union(drawable.WorldBounds) ?? drawable.WorldBounds;
        return bounds ?? default;
    }

    /// <summary>Sets the position on one axis back to 0: x is 0, y is 1. Nodes are flat, so the axis 2 changes nothing.</summary>
    public static void ResetLocalPos(this Node node, int axis) => node.Position = axis switch
    {
        0 => node.Position with { X = 0 },
        1 => node.Position with { Y = 0 },
        2 => node.Position,
        _ => throw new ArgumentOutOfRangeException(nameof(axis), "Invalid Vector3 index!"),
    };

    /// <summary>Moves the node smoothly to a place in the world. `points` are parts of the way:
    /// at (0.5, 1), the node has gone half of the way in x, and all of it in y.</summary>
    public static Tween MoveByPath(this Node source, ReadOnlySpan<Vector2> points, Vector2 destination, float duration, Action? onComplete = null)
    {
        var (start, places) = (source.WorldPosition, new Vector2[points.Length + 1]);
        for (var i = 0; i < points.Length; i++) places[i] = start + (destination - start) * points[i];
        places[^1] = destination;
        var tween = source.MoveAlong(places, duration, isWorld: true);
        return onComplete is null ? tween : tween.OnComplete(onComplete);
    }

    /// <summary>Runs the routines one after the other, and then the callback.</summary>
    public static Routine StartMultipleCoroutine(this Component owner, Action? callback, params IEnumerator<Wait>[] routines) =>
        owner.StartRoutine(ProcessMultipleCoroutines(owner, callback, routines));

    public static Routine StartMultipleCoroutine(this Component owner, params IEnumerator<Wait>[] routines) =>
        owner.StartMultipleCoroutine(null, routines);

    /// <summary>Returns a routine that runs these routines one after the other.
    /// Each of them runs on `owner`, so an error ends only that one.</summary>
    public static IEnumerator<Wait> ProcessMultipleCoroutines(this Component owner, Action? callback, params IEnumerator<Wait>[] routines)
    {
        foreach (var routine in routines) yield return owner.StartRoutine(routine);
        callback?.Invoke();
    }
}
