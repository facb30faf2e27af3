namespace Fernwick;

/// <summary>Holds the elements that fly onto the board, so that they can be stopped at the end of a level.</summary>
public sealed class InGameElementThrownActionManager : Component
{
    readonly List<ThrownAction> _thrownActionList = [];

    public void Add(ThrownAction action)
    {
        _thrownActionList.Add(action);
        action.Node.SetParent(Node);
    }

    public void Remove(ThrownAction action) => _thrownActionList.Remove(action);

    public ThrownAction? FindThrownAction(uint elementUID) => _thrownActionList.Find(action => action.ThrownElement?.UID == elementUID);

    public void Reset()
    {
        foreach (var action in _thrownActionList) action.Node.Destroy();
        _thrownActionList.Clear();
    }
}
