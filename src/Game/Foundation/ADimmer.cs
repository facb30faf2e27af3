namespace Fernwick;

/// Keeps the player's touches off while something is in progress: up while anybody holds it, and for two more frames after the last release.
public abstract class ADimmer<T> : SingletonComponent<T> where T : ADimmer<T>
{
    const int DISABLE_FRAMEDELAY = 2;

    readonly HeldBy<string> _holders;
    Node _dimmerObject = null!;
    int _framesLeft;

    protected ADimmer() => _holders = new(OnHoldersChange);

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = _dimmerObject.Active = false;
    }

    /// It belongs to whoever takes it: a routine does so in a using statement, and so lets go however it ends.
    public IDisposable Hold(string callID) => _holders.Take(callID);

    /// Lets go in the place of its holder, who need not know, until the answer is disposed of. None for what nobody holds.
    public HeldBy<string>.Interruption? Interrupt(string callID) => _holders.Interrupt(callID);

    /// Also while the last release still counts down.
    public bool IsEnabled() => _framesLeft > 0 || _holders.IsHeld;
    public bool Contains(string callID) => _holders.IsHeldFor(callID);
    public int GetDimmerCount() => _holders.Count;

    /// For error reports: who holds it.
    public string GetDimmerListFormattedString() => $"{typeof(T).Name}CallIDList : {string.Join(", ", _holders.Reasons)}";

    void OnHoldersChange()
    {
        if (!this.Exists()) return;
        Log.Debug("Dimmer", GetDimmerListFormattedString());
        if (_holders.IsHeld) OnHeld();
        else (_framesLeft, Enabled) = (DISABLE_FRAMEDELAY, true);
    }

    protected virtual void OnHeld() => _dimmerObject.Active = true;

    protected override void OnUpdate()
    {
        if (--_framesLeft > 0) return;
        (_framesLeft, Enabled) = (0, false);
        if (!_holders.IsHeld) _dimmerObject.Active = false;
    }
}
