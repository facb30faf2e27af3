namespace Fernwick;

/// Keeps the player's touches off while something is in progress.
public abstract class ADimmer<T> : ACallIDHolder<T> where T : ADimmer<T>
{
    Node _dimmerObject = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _dimmerObject.Active = false;
    }

    /// Lets go in the place of its holder, who need not know, until the answer is disposed of. None for what nobody holds.
    public HeldBy<string>.Interruption? Interrupt(string callID) => Holders.Interrupt(callID);

    public int GetDimmerCount() => Holders.Count;

    protected override void OnHeld() => _dimmerObject.Active = true;
    protected override void OnFree() => _dimmerObject.Active = false;
}
