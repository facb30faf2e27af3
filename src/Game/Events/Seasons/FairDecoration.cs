namespace Fernwick;

/// The decoration that the player has finished last, or chosen in the gallery, stands beside the gate. On the other side hangs such a picture.
public sealed class FairDecoration : Component
{
    Image _made = null!, _picture = null!;
    Node _frame = null!;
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
        Show(_made.Node, _made, FindShown(record, isDecoration: true)?.Icon);
        Show(_frame, _picture, FindShown(record, isDecoration: false)?.GetPicture("picture"));
    }

    static ContentsEventData? FindShown(PlayerRecord record, bool isDecoration) =>
        (record.seasonCollectionDataList ?? []).FindLast(kept => IsWhole(kept, isDecoration)) is { ID: var id }
            ? DataManager.I.GetContentsEventData(id) : null;

    /// In whichever year it was finished.
    public static bool Shows(ContentsEventData row) => FindShown(Global.Player!.Record, row.IsDecoration)?.folder == row.folder;

    /// A decoration that has come back is whole again with its last part.
    static bool IsWhole(SeasonCollectionData kept, bool isDecoration) =>
        DataManager.I.GetContentsEventData(kept.ID) is { } row && row.IsDecoration == isDecoration
            && (isDecoration ? kept.frameOrderList.Contains(new SeasonDecoration(row).StepCount) : new SeasonPicture(row).IsCollected);

    static void Show(Node node, Image image, Picture? picture)
    {
        node.Active = picture is not null;
        if (picture is not null) image.Picture = picture;
    }

    /// Whoever touches the picture looks at all of them.
    public bool TryOpen(Vector2 position)
    {
        var isTouched = _frame.Active && _frame.Rect!.WorldBox.Contains(position);
        if (isTouched) UIGallery.Open();
        return isTouched;
    }
}
