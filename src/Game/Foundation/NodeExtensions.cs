namespace Fernwick;

public static class NodeExtensions
{
    /// Round all that is drawn in this tree; nothing at the world's middle where nothing is.
    public static Box GetWorldBounds(this Node node)
    {
        Box? bounds = null;
        foreach (var drawable in node.FindAll<Drawable>(false)) bounds = bounds?.Union(drawable.WorldBounds) ?? drawable.WorldBounds;
        return bounds ?? default;
    }

    /// Back onto its parent along one axis: 0 is x, 1 is y. Nodes are flat, so along z, which is 2, they are there already.
    public static void ResetLocalPos(this Node node, int axis) => node.Position = axis switch
    {
        0 => node.Position with { X = 0 },
        1 => node.Position with { Y = 0 },
        2 => node.Position,
        _ => throw new ArgumentOutOfRangeException(nameof(axis), "Invalid Vector3 index!"),
    };

    /// A smooth way to a place of the world, over points that are parts of it: (0.5, 1) lies half the way across, and already as high as the end.
    public static Tween MoveByPath(this Node source, ReadOnlySpan<Vector2> points, Vector2 destination, float duration, Action? onComplete = null)
    {
        var (start, places) = (source.WorldPosition, new Vector2[points.Length + 1]);
        for (var i = 0; i < points.Length; i++) places[i] = start + (destination - start) * points[i];
        places[^1] = destination;
        var tween = source.MoveAlong(places, duration, isWorld: true);
        return onComplete is null ? tween : tween.OnComplete(onComplete);
    }

    /// One routine after the other, and then the callback.
    public static Routine StartMultipleCoroutine(this Component owner, Action? callback, params IEnumerator<Wait>[] routines) =>
        owner.StartRoutine(ProcessMultipleCoroutines(owner, callback, routines));

    public static Routine StartMultipleCoroutine(this Component owner, params IEnumerator<Wait>[] routines) =>
        owner.StartMultipleCoroutine(null, routines);

    /// The same to wait for. Each of them runs on the owner: an error ends only that one.
    public static IEnumerator<Wait> ProcessMultipleCoroutines(this Component owner, Action? callback, params IEnumerator<Wait>[] routines)
    {
        foreach (var routine in routines) yield return owner.StartRoutine(routine);
        callback?.Invoke();
    }
}
