namespace Fernwick;

/// Something at the fair that shows what the player has made.
public abstract class AFairKeepsake : Component
{
    PlayerRecord? _record;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(Look);
        Look();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    void Look()
    {
        // Only a deed changes anything.
        if (Global.Player?.Record is not { } record || record == _record) return;
        _record = record;
        Show(record);
    }

    protected abstract void Show(PlayerRecord record);

    /// Without one, its place is empty.
    protected static void Show(Node place, Image image, Picture? picture)
    {
        place.Active = picture is not null;
        if (picture is not null) image.Picture = picture;
    }
}
