namespace Fernwick;

/// <summary>Blocks the player's touches while something is in progress.</summary>
public abstract class ADimmer<T> : ACallIDHolder<T> where T : ADimmer<T>
{
    Node _dimmerObject = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _dimmerObject.Active = false;
    }

    /// <summary>Interrupts the hold that was taken with this `callID`. It goes on when the result is disposed of. The owner of the hold is not told.
    /// Returns null if there is no such hold.</summary>
    public HeldBy<string>.Interruption? Interrupt(string callID) => Holders.Interrupt(callID);

    public int GetDimmerCount() => Holders.Count;

    protected override void OnHeld() => _dimmerObject.Active = true;
    protected override void OnFree() => _dimmerObject.Active = false;
}
