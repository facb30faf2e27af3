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
