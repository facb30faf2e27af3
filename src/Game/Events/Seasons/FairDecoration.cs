namespace Fernwick;

/// What the player has made for the season stands at the fair until the next event begins. At other times, the latest whole picture does.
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
        var shown = row is { IsDecoration: true } && Global.Player?.GetContentEventInfo(row.ID)?.IsEnded() is true ? row : FindPicture(record);
        _picture.Node.Active = shown is not null;
        if (shown is not null) _picture.Picture = shown.Icon;
    }

    static ContentsEventData? FindPicture(PlayerRecord? record) =>
        record?.seasonCollectionDataList?.AsEnumerable().Reverse().Select(static picture => DataManager.I.GetContentsEventData(picture.ID))
            .FirstOrDefault(static row => row is not null && new SeasonPicture(row).IsWhole);
}
