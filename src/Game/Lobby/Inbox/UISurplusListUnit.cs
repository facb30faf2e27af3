namespace Fernwick;

/// One of them, and where it came from; or that there is no room for it now.
public sealed class UISurplusListUnit : AUIScrollListUnit<ASurplusList.Item>
{
    Text _sourceText = null!;
    Node _useButtonIcon = null!, _full = null!;
    UIButton _take = null!;
    ASurplusList.Item _item = null!;

    protected override void OnSetInfo(ASurplusList.Item item)
    {
        _item = item;
        ShowRoom(item.List.HasRoom);
    }

    /// A life may be lost, or grow, while the player looks.
    protected override void OnUpdate()
    {
        if (_item.List.HasRoom is var hasRoom && hasRoom != _take.Interactable) ShowRoom(hasRoom);
    }

    /// Whoever touches the grey button all the same is told again.
    void ShowRoom(bool hasRoom)
    {
        (_take.Interactable, _full.Active) = (hasRoom, !hasRoom);
        // Older ones hold the words themselves.
        _sourceText.Value = !hasRoom ? _item.List.FullMessage
            : StringDataManager.I.ContainsID(_item.Source) ? StringDataManager.I.GetString(_item.Source) : _item.Source;
    }

    void OnBtn() => _item.List.Take(_item, _useButtonIcon.WorldPosition);
}
