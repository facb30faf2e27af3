namespace Fernwick;

/// <summary>A tab of the collection book.</summary>
public sealed class UIMergeCollectionMenuIcon : Component
{
    UIMergeElementIcon _icon = null!;
    Node _on = null!, _off = null!;
    Action _open = null!;

    public int GroupID { get; private set; }

    /// <summary>`isGrey`: the player has seen the thing, but never made it.</summary>
    public void SetInfo(int groupID, int id, bool isSpawner, bool isGrey, Action open)
    {
        (GroupID, _open) = (groupID, open);
        if (isSpawner) _icon.SetSpawner(id);
        else _icon.SetInfo(id);
        _icon.SetGrey(isGrey);
    }

    public void SetCursorActive(bool isActive)
    {
        (_on.Active, _off.Active) = (isActive, !isActive);
    }

    public void OnBtn() => _open();
}
