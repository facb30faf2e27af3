namespace Fernwick;

/// <summary>Holds the running die actions, so that they can be stopped at the end of a level.</summary>
public sealed class DieActionElementManager
{
    readonly Dictionary<uint, AElementDieAction> _running = [];

    public void AddElement(AElementDieAction action)
    {
        if (!_running.TryAdd(action.Element.UID, action))
            Log.Error("Board", $"Already added DieActionElement. UID : {action.Element.UID}, ID : {action.Element.ID}");
    }

    public void RemoveElement(uint uid) => _running.Remove(uid);
    public int GetElementCount() => _running.Count;

    public bool ContainsByID(int id)
    {
        foreach (var action in _running.Values) if (action.Element.ID == id) return true;
        return false;
    }

    /// <summary>Returns the difference that running die actions make between the goal's counter on the screen and the real count.</summary>
    public int GetCounterCorrection(int goalID)
    {
        var count = 0;
        foreach (var action in _running.Values)
            if (action.Element.ID == goalID || action.Element.GroupGoalID == goalID) count += action.CounterCorrection;
        return count;
    }

    public void Reset()
    {
        foreach (var action in _running.Values.ToArray()) action.Element.Destroy();
        _running.Clear();
    }
}
