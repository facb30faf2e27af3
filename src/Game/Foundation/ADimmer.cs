namespace Fernwick;

/// Keeps the player's touches off while something is in progress: up while anybody holds it.
public abstract class ADimmer<T> : AHeldByIDs<T> where T : ADimmer<T>
{
    Node _dimmerObject = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _dimmerObject.Active = false;
    }

    protected override void OnHeld() => _dimmerObject.Active = true;
    protected override void OnFree() => _dimmerObject.Active = false;
}
