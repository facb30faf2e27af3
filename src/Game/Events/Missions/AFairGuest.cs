namespace Fernwick;

/// Somebody who stands at the fair with what the player has brought them.
public abstract class AFairGuest : AFairKeepsake
{
    Node _visitor = null!;
    Image _thing = null!;

    /// The mission that has brought it; none as long as they have nothing.
    protected abstract MissionData? FindDone(PlayerRecord record);

    /// What they say to who touches them.
    protected abstract string Words { get; }

    protected override void Show(PlayerRecord record) => Show(_visitor, _thing, FindDone(record)?.GetIcon());

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        if (FindDone(record) is { } done && FindDone(before)?.ID != done.ID) Cheer(_visitor);
    }

    public bool TryGreet(Vector2 position)
    {
        if (!_visitor.Active || !_visitor.Rect!.WorldBox.Contains(position)) return false;
        World.Sounds.Play("sfx_common_click");
        UIMsgModeless.Show(Words, _visitor, DirectionFlag.Top, nameof(AFairGuest));
        return true;
    }
}
