namespace Fernwick;

/// Something that several may need at once, each for a reason with a name: on while any of them holds it, and for two more frames
/// after each release.
public abstract class AHeldByIDs<T> : SingletonComponent<T> where T : AHeldByIDs<T>
{
    const int DISABLE_FRAMEDELAY = 2;

    readonly List<HoldOfID> _holds = [];

    /// For each release that still counts down, the frames that are left.
    readonly List<int> _releases = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// It belongs to whoever takes it: a routine does so in a using statement, and so lets go however it ends.
    public IDisposable Hold(string callID)
    {
        var hold = new HoldOfID(this, callID);
        _holds.Add(hold);
        OnHeld();
        PrintDimmerList();
        return hold;
    }

    /// Lets go in the place of its holder, who need not know, until the answer is disposed of. None for what nobody holds.
    public Interruption? Interrupt(string callID) => _holds.FindLast(hold => !hold.IsInterrupted && hold.CallID == callID)?.Interrupt();

    void LetGo()
    {
        _releases.Add(DISABLE_FRAMEDELAY);
        Enabled = true;
        PrintDimmerList();
    }

    /// Also while a release still counts down.
    public bool IsEnabled() => _releases.Count > 0 || GetDimmerCount() > 0;
    public bool Contains(string callID) => _holds.Exists(hold => !hold.IsInterrupted && hold.CallID == callID);

    public int GetDimmerCount()
    {
        var count = 0;
        foreach (var hold in _holds) if (!hold.IsInterrupted) count++;
        return count;
    }

    /// For error reports: who holds it.
    public string GetDimmerListFormattedString() =>
        $"{typeof(T).Name}CallIDList : {string.Join(", ", _holds.Where(static hold => !hold.IsInterrupted).Select(static hold => hold.CallID))}";
    void PrintDimmerList() => Log.Debug("Dimmer", GetDimmerListFormattedString());

    protected override void OnUpdate()
    {
        for (var i = _releases.Count - 1; i >= 0; i--) if (--_releases[i] <= 0) _releases.RemoveAt(i);
        if (_releases.Count > 0) return;
        Enabled = false;
        if (GetDimmerCount() == 0) OnFree();
    }

    protected virtual void OnHeld() { }
    protected virtual void OnFree() { }

    internal sealed class HoldOfID(AHeldByIDs<T> held, string callID) : IDisposable
    {
        public string CallID => callID;
        public bool IsInterrupted { get; private set; }
        public bool IsOver { get; private set; }

        public void Dispose()
        {
            if (IsOver) return;
            IsOver = true;
            held._holds.Remove(this);
            if (!IsInterrupted && held.Exists()) held.LetGo();
        }

        public Interruption Interrupt()
        {
            IsInterrupted = true;
            held.LetGo();
            return new(this);
        }

        public void Resume()
        {
            IsInterrupted = false;
            if (!IsOver && held.Exists()) held.OnHeld();
        }
    }

    public sealed class Interruption : IDisposable
    {
        readonly HoldOfID _hold;
        bool _isOver;

        internal Interruption(HoldOfID hold) => _hold = hold;

        /// None when the holder has let go meanwhile.
        public string? CallID => _hold.IsOver ? null : _hold.CallID;

        public void Dispose()
        {
            if (!_isOver) _hold.Resume();
            _isOver = true;
        }
    }
}
