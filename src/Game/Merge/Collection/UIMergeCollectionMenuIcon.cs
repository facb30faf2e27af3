namespace Fernwick;

/// A tab of the collection book.
public sealed class UIMergeCollectionMenuIcon : Component
{
    UIMergeElementIcon _icon = null!;
    Node _questionIcon = null!, _on = null!, _off = null!;
    Action _open = null!;

    public int GroupID { get; private set; }

    /// Nothing is known of it when the ID is 0.
    public void SetInfo(int groupID, int id, bool isSpawner, Action open)
    {
        (GroupID, _open) = (groupID, open);
        _questionIcon.Active = id == 0;
        _icon.Node.Active = id != 0;
        if (id == 0) return;
        if (isSpawner) _icon.SetSpawner(id);
        else _icon.SetInfo(id);
    }

    public void SetCursorActive(bool isActive) => (_on.Active, _off.Active) = (isActive, !isActive);
    public void OnBtn() => _open();
}
