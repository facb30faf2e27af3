namespace Fernwick;

/// The goal icons in flight, so that the end of a level can end them.
public sealed class InGameFlyingGoalManager : Component
{
    readonly List<Node> _flyingGoalIconList = [];

    public void AddFlyingGoalIcon(Node icon) => _flyingGoalIconList.Add(icon);
    public void RemoveFlyingGoalIcon(Node icon) => _flyingGoalIconList.Remove(icon);
    public int GetFlyingGoalIconCount() => _flyingGoalIconList.Count;

    public void Clean()
    {
        foreach (var icon in _flyingGoalIconList) icon.Destroy();
        _flyingGoalIconList.Clear();
    }
}
