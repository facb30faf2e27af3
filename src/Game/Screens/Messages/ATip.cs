namespace Fernwick;

/// A bubble beside something on the screen. Above and below it has a tail that points there.
public abstract class ATip : APopup
{
    /// What the bubble is larger than its contents, and how far its tail stays away from the corners.
    static readonly Vector2 margin = new(88, 78);

    Node _body = null!, _tipTop = null!, _tipBottom = null!;

    protected void SetSize(Vector2 contents) => _body.Rect!.Size = RectTransform.Size = contents + margin;

    protected override void OnUIEnable()
    {
        var place = PopupData as ModelessPopupData;
        _tipTop.Active = place?.AppliedDirectionFlag is DirectionFlag.Bottom or DirectionFlag.LeftBottom or DirectionFlag.RightBottom;
        _tipBottom.Active = place?.AppliedDirectionFlag is DirectionFlag.Top or DirectionFlag.LeftTop or DirectionFlag.RightTop;
        if (place is null) return;
        var reach = RectTransform.Size.X / 2 - margin.X;
        var x = Math.Clamp(_body.ToLocal(place.PivotPos).X, -reach, reach);
        foreach (var tip in (ReadOnlySpan<Node>)[_tipTop, _tipBottom]) tip.Position = tip.Position with { X = x };
    }
}
