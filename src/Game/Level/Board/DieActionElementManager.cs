namespace Fernwick;

/// The die actions that run right now: while one of them does, the board is busy.
public sealed class DieActionElementManager
{
    readonly Dictionary<uint, AElementDieAction> _elementDic = [];

    public void AddElement(AElementDieAction action)
    {
        if (!_elementDic.TryAdd(action.Element.UID, action)) Log.Error("Board", $"Already added DieActionElement. UID : {action.Element.UID}, ID : {action.Element.ID}");
    }

    public void RemoveElement(uint uid)
    {
        if (!_elementDic.Remove(uid)) Log.Error("Board", $"Not found DieActionElement. UID : {uid}");
    }

    public bool IsPlaying()
    {
        foreach (var action in _elementDic.Values) if (!action.IgnorePlaying) return true;
        return false;
    }

    public int GetElementCount() => _elementDic.Count;
    public bool ContainsByUID(uint uid) => _elementDic.ContainsKey(uid);

    public bool ContainsByID(int id)
    {
        foreach (var action in _elementDic.Values) if (action.Element.ID == id) return true;
        return false;
    }

    public void Reset()
    {
        foreach (var action in _elementDic.Values.ToArray()) action.Element.Destroy();
        _elementDic.Clear();
    }
}
