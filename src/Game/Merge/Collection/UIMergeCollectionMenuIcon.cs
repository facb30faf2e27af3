namespace Fernwick;

/// A tab of the collection book.
public sealed class UIMergeCollectionMenuIcon : Component
{
    static readonly Color onPaper = Color.Parse("D9A878"), onWood = Color.Parse("FFE0B0");

    UIMergeElementIcon _icon = null!;
    Text _questionIcon = null!;
    Node _on = null!, _off = null!;
    Action _open = null!;

    public int GroupID { get; private set; }

    /// Nothing is known of it when the ID is 0.
    public void SetInfo(int groupID, int id, bool isSpawner, Action open)
    {
        (GroupID, _open) = (groupID, open);
        _questionIcon.Node.Active = id == 0;
        _icon.Node.Active = id != 0;
        if (id == 0) return;
        if (isSpawner) _icon.SetSpawner(id);
        else _icon.SetInfo(id);
    }

    public void SetCursorActive(bool isActive)
    {
        (_on.Active, _off.Active) = (isActive, !isActive);
        _questionIcon.LetterColor = isActive ? onPaper : onWood;
    }

    public void OnBtn() => _open();
}
