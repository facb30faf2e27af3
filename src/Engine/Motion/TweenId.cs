namespace Engine;

/// Finds tweens by a node or its Id, a component or a text.
public readonly record struct TweenId
{
    readonly object? thing;
    readonly int number;

    TweenId(object? thing, int number) => (this.thing, this.number) = (thing, number);

    public static implicit operator TweenId(Node node) => new(node, node.Id);
    public static implicit operator TweenId(int nodeId) => new(null, nodeId);
    public static implicit operator TweenId(Component component) => new(component, 0);
    public static implicit operator TweenId(string text) => new(text, 0);

    /// Returns true if the tween has this ID, or moves this node or component.
    internal bool Means(TweenRun run)
    {
        if (number != 0 && number == run.Id.number) return true;
        return thing is not null && (thing.Equals(run.Id.thing) || run.Moves(thing));
    }
}
