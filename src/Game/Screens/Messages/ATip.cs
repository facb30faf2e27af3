namespace Fernwick;

/// <summary>A bubble beside something on the screen, with a tail that points there.</summary>
public abstract class ATip : APopup
{
    /// <summary>Distance from the contents to the edge of the bubble, and from the tail to the corners.</summary>
    static readonly Vector2 _margin = new(88, 78);

    /// <summary>True if the bubble opens by itself for a moment, on the side where it covers the least.</summary>
    public virtual bool IsGlance => false;

    /// <summary>True if the player has not asked for the bubble: the back key is then meant for the screen below.</summary>
    public virtual bool ComesByItself => IsGlance;

    Node _body = null!, _tipTop = null!, _tipBottom = null!, _tipLeft = null!, _tipRight = null!;

    protected void SetSize(Vector2 contents) => _body.Rect!.Size = RectTransform.Size = contents + _margin;

    protected override void OnUIEnable()
    {
        var place = PopupData as ModelessPopupData;
        _tipTop.Active = place?.AppliedDirectionFlag is DirectionFlag.Bottom or DirectionFlag.LeftBottom or DirectionFlag.RightBottom;
        _tipBottom.Active = place?.AppliedDirectionFlag is DirectionFlag.Top or DirectionFlag.LeftTop or DirectionFlag.RightTop;
        _tipLeft.Active = place?.AppliedDirectionFlag is DirectionFlag.Right;
        _tipRight.Active = place?.AppliedDirectionFlag is DirectionFlag.Left;
        if (place is null) return;
        var reach = Vector2.Max(RectTransform.Size / 2 - _margin, Vector2.Zero);
        var target = Vector2.Clamp(_body.ToLocal(place.PivotPos), -reach, reach);
        foreach (var tip in (ReadOnlySpan<Node>)[_tipTop, _tipBottom]) tip.Position = tip.Position with { X = target.X };
        foreach (var tip in (ReadOnlySpan<Node>)[_tipLeft, _tipRight]) tip.Position = tip.Position with { Y = target.Y };
    }
}
