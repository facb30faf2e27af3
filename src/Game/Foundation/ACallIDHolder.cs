namespace Fernwick;

/// <summary>A switch that is on while any caller holds it, each under an ID of its own. It stays on for some frames after the last release, so that
/// it doesn't flicker if a caller takes it again at once.</summary>
public abstract class ACallIDHolder<T> : SingletonComponent<T> where T : ACallIDHolder<T>
{
    const int DisableFrameDelay = 2;

    int _framesLeft;

    protected HeldBy<string> Holders { get; }

    protected ACallIDHolder() => Holders = new(OnHoldersChange);

    protected override void OnCreate()
    {
        base.OnCreate();
        Enabled = false;
    }

    /// <summary>Holds the switch on until the result is disposed of.
    /// In a routine, put the result into a using statement: the hold then ends with the routine.</summary>
    public IDisposable Hold(string callID) => Holders.Take(callID);

    /// <summary>True while the switch is held, and for some frames after the last release.</summary>
    public bool IsEnabled() => _framesLeft > 0 || Holders.IsHeld;
    public bool Contains(string callID) => Holders.IsHeldFor(callID);

    void OnHoldersChange()
    {
        if (!this.Exists()) return;
        Log.Debug("Dimmer", GetDimmerListFormattedString());
        if (Holders.IsHeld) OnHeld();
        else (_framesLeft, Enabled) = (DisableFrameDelay, true);
    }

    protected virtual void OnHeld() { }
    protected virtual void OnFree() { }

    protected override void OnUpdate()
    {
        if (--_framesLeft > 0) return;
        (_framesLeft, Enabled) = (0, false);
        if (!Holders.IsHeld) OnFree();
    }

    /// <summary>Names all holders, for error reports.</summary>
    public string GetDimmerListFormattedString() => $"{typeof(T).Name}CallIDList : {string.Join(", ", Holders.Reasons)}";
}
