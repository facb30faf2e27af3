namespace Engine;

/// <summary>Finds tweens by a node or its Id, a component or a text.</summary>
public readonly record struct TweenId
{
    readonly object? _thing;
    readonly int _number;

    TweenId(object? thing, int number) => (_thing, _number) = (thing, number);

    public static implicit operator TweenId(Node node) => new(node, node.Id);
    public static implicit operator TweenId(int nodeId) => new(null, nodeId);
    public static implicit operator TweenId(Component component) => new(component, 0);
    public static implicit operator TweenId(string text) => new(text, 0);

    /// <summary>Returns true if the tween has this ID, or moves this node or component.</summary>
    internal bool Matches(TweenRun run)
    {
        if (_number != 0 && _number == run.Id._number) return true;
        return _thing is not null && (_thing.Equals(run.Id._thing) || run.Moves(_thing));
    }
}
