namespace Fernwick;

/// What the player has made for the season stands beside the gate until the next event begins. On the other side hangs the picture of the
/// gallery that became whole last.
public sealed class FairDecoration : Component
{
    Image _made = null!, _picture = null!;
    Node _frame = null!;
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
        _made.Node.Active = row is { IsDecoration: true } && record?.GetContentEventData(row.ID)?.IsEnded() is true;
        if (_made.Node.Active) _made.Picture = row!.Icon;
        var whole = record?.seasonCollectionDataList?.AsEnumerable().Reverse()
            .Select(static picture => DataManager.I.GetContentsEventData(picture.ID))
            .FirstOrDefault(static row => row is not null && new SeasonPicture(row).IsCollected);
        _frame.Active = whole is not null;
        if (whole is not null) _picture.Picture = whole.GetPicture("picture");
    }

    /// Whoever touches the picture looks at all of them.
    public bool TryOpen(Vector2 position)
    {
        var isTouched = _frame.Active && _frame.Rect!.WorldBox.Contains(position);
        if (isTouched) UIGallery.Open();
        return isTouched;
    }
}
