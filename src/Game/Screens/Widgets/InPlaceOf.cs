namespace Fernwick;

/// <summary>Hides another node while this one is active.</summary>
public sealed class InPlaceOf : Component
{
    Node _other = null!;

    protected override void OnEnable() => _other.Active = false;

    protected override void OnDisable()
    {
        if (_other.Exists()) _other.Active = true;
    }
}
