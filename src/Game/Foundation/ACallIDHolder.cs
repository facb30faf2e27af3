namespace Fernwick;

/// On while anybody holds it, each under an ID of their own, and for two more frames after the last release: who takes it up
/// again at once never lets it flicker.
public abstract class ACallIDHolder<T> : SingletonComponent<T> where T : ACallIDHolder<T>
{
    const int DISABLE_FRAMEDELAY = 2;

    int _framesLeft;

    protected HeldBy<string> Holders { get; }

    protected ACallIDHolder() => Holders = new(OnHoldersChange);

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// It belongs to whoever takes it: a routine does so in a using statement, and so lets go however it ends.
    public IDisposable Hold(string callID) => Holders.Take(callID);

    /// Also while the last release still counts down.
    public bool IsEnabled() => _framesLeft > 0 || Holders.IsHeld;
    public bool Contains(string callID) => Holders.IsHeldFor(callID);

    void OnHoldersChange()
    {
        if (!this.Exists()) return;
        Log.Debug("Dimmer", GetDimmerListFormattedString());
        if (Holders.IsHeld) OnHeld();
        else (_framesLeft, Enabled) = (DISABLE_FRAMEDELAY, true);
    }

    protected virtual void OnHeld() { }
    protected virtual void OnFree() { }

    protected override void OnUpdate()
    {
        if (--_framesLeft > 0) return;
        (_framesLeft, Enabled) = (0, false);
        if (!Holders.IsHeld) OnFree();
    }

    /// For error reports: who holds it.
    public string GetDimmerListFormattedString() => $"{typeof(T).Name}CallIDList : {string.Join(", ", Holders.Reasons)}";
}
