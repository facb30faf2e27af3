namespace Fernwick;

/// One of them, and where it came from.
public sealed class UISurplusListUnit : AUIScrollListUnit<ASurplusList.Item>
{
    Text _sourceText = null!;
    Node _useButtonIcon = null!, _full = null!;
    Node _take = null!;
    ASurplusList.Item _item = null!;

    protected override void OnSetInfo(ASurplusList.Item item)
    {
        _item = item;
        // Older ones hold the words themselves.
        _sourceText.Value = StringDataManager.I.ContainsID(item.Source) ? StringDataManager.I.GetString(item.Source) : item.Source;
        ShowRoom(item.List.HasRoom);
    }

    /// A life may be lost, or grow, while the player looks.
    protected override void OnUpdate()
    {
        if (_item.List.HasRoom is var hasRoom && hasRoom != _take.Active) ShowRoom(hasRoom);
    }

    /// What can't be taken now just waits. Whoever touches it all the same is told why.
    void ShowRoom(bool hasRoom) => (_take.Active, _full.Active) = (hasRoom, !hasRoom);

    void OnBtn() => _item.List.Take(_item, _useButtonIcon.WorldPosition);
}
