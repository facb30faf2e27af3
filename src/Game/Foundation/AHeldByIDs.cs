namespace Fernwick;

/// Something that whoever needs it holds by an ID: on while any ID is held, and for two more frames after each release.
public abstract class AHeldByIDs<T> : SingletonMonoBehaviour<T> where T : AHeldByIDs<T>
{
    const int DISABLE_FRAMEDELAY = 2;

    readonly List<string> _callIDList = [], _stashedIDList = [];

    /// For each release that still counts down, the frames that are left.
    readonly List<int> releases = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// The same ID may be held more than once.
    public virtual void Enable(string callID)
    {
        _callIDList.Add(callID);
        PrintDimmerList();
    }

    public void Disable(string callID)
    {
        var index = _callIDList.LastIndexOf(callID);
        if (index < 0)
        {
            Log.Error("Dimmer", $"Failed to disable dimmer. callID : {callID}");
            return;
        }
        _callIDList.RemoveAt(index);
        releases.Add(DISABLE_FRAMEDELAY);
        Enabled = true;
        PrintDimmerList();
    }

    /// Enabled until the caller lets go of it; a using statement in a routine does so however the routine ends.
    public IDisposable Hold(string callID)
    {
        Enable(callID);
        return new HoldOfID(this, callID);
    }

    sealed class HoldOfID(AHeldByIDs<T> held, string callID) : IDisposable
    {
        bool _isOver;

        public void Dispose()
        {
            if (_isOver) return;
            _isOver = true;
            if (held.Exists()) held.Disable(callID);
        }
    }

    /// Also while a release still counts down.
    public bool IsEnabled() => _callIDList.Count > 0 || releases.Count > 0;
    public bool Contains(string callID) => _callIDList.Contains(callID);
    public int GetDimmerCount() => _callIDList.Count;

    /// Releases all that is held, until it is restored.
    public void StashCurrentIDList()
    {
        _stashedIDList.AddRange(_callIDList);
        for (var i = _callIDList.Count - 1; i >= 0; i--) Disable(_callIDList[i]);
    }

    public void RestoreStashedIDList()
    {
        foreach (var callID in _stashedIDList) Enable(callID);
        _stashedIDList.Clear();
    }

    /// For error reports: who holds it.
    public string GetDimmerListFormattedString() => $"{typeof(T).Name}CallIDList : {string.Join(", ", _callIDList)}";
    public void PrintDimmerList() => Log.Debug("Dimmer", GetDimmerListFormattedString());

    protected override void OnUpdate()
    {
        for (var i = releases.Count - 1; i >= 0; i--) if (--releases[i] <= 0) releases.RemoveAt(i);
        if (releases.Count > 0) return;
        Enabled = false;
        if (_callIDList.Count == 0) OnFree();
    }

    protected virtual void OnFree() { }
}
