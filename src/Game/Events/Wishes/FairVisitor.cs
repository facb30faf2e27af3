namespace Fernwick;

/// Whoever was given what they wished for stands at the fair with it, until the next wish comes.
public sealed class FairVisitor : AFairKeepsake
{
    Node _visitor = null!;
    Image _thing = null!;

    protected override void Show(PlayerRecord record)
    {
        var wish = WishRules.GetWishCameTrue(record);
        _visitor.Active = wish is not null;
        if (wish is not null) _thing.Picture = wish.GetRow()!.GetIcon();
    }

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        if (WishRules.GetWishCameTrue(record) is { } wish && WishRules.GetWishCameTrue(before)?.UID != wish.UID) Cheer(_visitor);
    }

    /// Says thank you once more.
    public bool TryGreet(Vector2 position)
    {
        if (!_visitor.Active || !_visitor.Rect!.WorldBox.Contains(position)) return false;
        World.Sounds.Play("sfx_common_click");
        UIMsgModeless.Show(UIWish.Thanks, _visitor, DirectionFlag.Top, nameof(FairVisitor));
        return true;
    }
}
