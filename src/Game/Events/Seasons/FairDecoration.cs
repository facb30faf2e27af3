namespace Fernwick;

/// What the player has made for the season stands at the fair until the next event begins.
public sealed class FairDecoration : Component
{
    Image _picture = null!;
    PlayerRecord? _record;
    ContentsEventData? _latest;

    protected override void OnEnable()
    {
        UpdateManager.I?.AddDistributedUpdateFunction(Look);
        Look();
    }

    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    void Look()
    {
        // Only a deed or another event changes anything.
        var (row, record) = (DataManager.I.FindLatestContentsEventData(GameTimeManager.UtcNow), Global.Player?.Record);
        if (row == _latest && record == _record) return;
        (_latest, _record) = (row, record);
        _picture.Node.Active = row is { IsDecoration: true } && Global.Player?.GetContentEventInfo(row.ID) is { } info && info.IsEnded();
        if (_picture.Node.Active) _picture.Picture = row!.Icon;
    }
}
