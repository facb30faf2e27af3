namespace Fernwick;

/// <summary>A visitor at the fair who holds the thing that the player has collected for them.</summary>
public abstract class AFairGuest : AFairKeepsake
{
    Node _visitor = null!;
    Image _thing = null!;

    /// <summary>Returns the finished mission whose thing the visitor holds, or null if there is none.</summary>
    protected abstract MissionData? FindDone(PlayerRecord record);

    /// <summary>The visitor's words after a touch.</summary>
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
