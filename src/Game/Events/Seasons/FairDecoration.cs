namespace Fernwick;

/// What the player has made for the season stands beside the gate until the next event begins. On the other side hangs the picture of the
/// gallery that became whole last.
public sealed class FairDecoration : Component
{
    Image _made = null!, _picture = null!;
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
        Show(_made, row is { IsDecoration: true } && record?.GetContentEventData(row.ID)?.IsEnded() is true ? row : null);
        Show(_picture, record?.seasonCollectionDataList?.AsEnumerable().Reverse()
            .Select(static picture => DataManager.I.GetContentsEventData(picture.ID))
            .FirstOrDefault(static row => row is not null && new SeasonPicture(row).IsWhole));
    }

    static void Show(Image image, ContentsEventData? row)
    {
        image.Node.Active = row is not null;
        if (row is not null) image.Picture = row.Icon;
    }
}
