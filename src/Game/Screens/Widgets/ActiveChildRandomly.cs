namespace Fernwick;

/// <summary>Shows one of several nodes, drawn at random each time the template is used.</summary>
public sealed class ActiveChildRandomly : Component
{
    readonly List<Node> _randomShowingObjects = [];

    protected override void OnStart()
    {
        if (_randomShowingObjects.Count == 0) return;
        var shown = _randomShowingObjects.GetRandom();
        foreach (var node in _randomShowingObjects) node.Active = node == shown;
    }
}
