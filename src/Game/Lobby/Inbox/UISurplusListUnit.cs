namespace Fernwick;

/// One of them, and where it came from.
public sealed class UISurplusListUnit : AUIScrollListUnit<ASurplusList.Item>
{
    Text _sourceText = null!;
    Node _useButtonIcon = null!;
    ASurplusList.Item _item = null!;

    protected override void OnSetInfo(ASurplusList.Item item)
    {
        _item = item;
        // Older ones hold the words themselves.
        _sourceText.Value = StringDataManager.I.ContainsID(item.Source) ? StringDataManager.I.GetString(item.Source) : item.Source;
    }

    void OnBtn() => _item.List.Take(_item, _useButtonIcon.WorldPosition);
}
