namespace Fernwick;

/// The decoration that the player has finished last stands beside the gate. On the other side hangs the picture that became whole last.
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
        var whole = (record.seasonCollectionDataList ?? []).AsEnumerable().Reverse().Where(static kept => IsWhole(kept))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!).ToArray();
        Show(_made.Node, _made, Array.Find(whole, static row => row.IsDecoration)?.Icon);
        Show(_frame, _picture, Array.Find(whole, static row => row.IsFrameDeal)?.GetPicture("picture"));
    }

    /// A decoration that has come back is whole again with its last part.
    static bool IsWhole(SeasonCollectionData kept) => DataManager.I.GetContentsEventData(kept.ID) is { } row
        && (row.IsFrameDeal ? new SeasonPicture(row).IsCollected : kept.frameOrderList.Contains(new SeasonDecoration(row).StepCount));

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
