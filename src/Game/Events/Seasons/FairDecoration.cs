namespace Fernwick;

/// What the player has made for the season stands at the fair until the next event begins.
public sealed class FairDecoration : Component
{
    Image _picture = null!;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(Look);
        Look();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    void Look()
    {
        var row = DataManager.I.FindLatestContentsEventData(GameTimeManager.UtcNow);
        _picture.Node.Active = row is { IsDecoration: true } && Global.Player?.GetContentEventInfo(row.ID) is { } info && info.IsEnded();
        if (_picture.Node.Active) _picture.Picture = row!.Icon;
    }
}
