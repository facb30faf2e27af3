namespace Fernwick;

/// Keeps the player's touches off while something is in progress: up while an ID holds it.
public abstract class ADimmer<T> : AHeldByIDs<T> where T : ADimmer<T>
{
    Node _dimmerObject = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _dimmerObject.Active = false;
    }

    public override void Enable(string callID)
    {
        base.Enable(callID);
        _dimmerObject.Active = true;
    }

    protected override void OnFree() => _dimmerObject.Active = false;
}
