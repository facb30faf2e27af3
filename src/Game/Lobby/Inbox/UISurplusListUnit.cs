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
        _sourceText.Value = item.Source;
    }

    void OnBtn() => _item.List.Take(_item, _useButtonIcon.WorldPosition);
}
