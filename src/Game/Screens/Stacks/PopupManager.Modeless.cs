namespace Fernwick;

/// Popups beside something on the screen: modeless ones, which a touch closes, and tooltips, which stay for as long as the finger is held.
public sealed partial class PopupManager
{
    readonly record struct Tooltip(PopupID PopupID, object? Param, Node Pivot, DirectionFlag DirectionMask);

    /// Asked for, and shown as soon as no dimmer is up.
    Tooltip? _pendingTooltip;

    /// What the press in progress has closed: the same press must not open it again.
    readonly List<ModelessPopupData> _closedByPress = [];

    /// The frame in which a button has had the touch looked at already.
    long _touchFrame;

    /// Opens a popup beside the pivot. False when the press that asks for it has just closed it.
    public bool PushModeless(PopupID popupID, object? param, Node? pivotRectTransform, DirectionFlag directionMask, string? callID = null,
        ModelessAutoPopType modelessAutoPopType = ModelessAutoPopType.PopMe)
    {
        if (!string.IsNullOrEmpty(callID) && IsTempPopedCallID(popupID, callID)) return false;
        Push(new ModelessPopupData(popupID, param, callID, modelessAutoPopType), pivotRectTransform, directionMask);
        return true;
    }

    /// Whether the press in progress closed this popup of this caller.
    public bool IsTempPopedCallID(PopupID popupID, string? callID) => _closedByPress.Exists(data => data.PopupID == popupID && data.CallID == callID);

    /// Shows a popup beside the pivot for as long as the finger is held.
    public void PushTooltip(PopupID popupID, object? param, Node pivotRectTransform, DirectionFlag directionMask)
    {
        if (!HasPage(out var page)) return;
        _pendingTooltip = new(popupID, param, pivotRectTransform, directionMask);
        _tooltipDimmerObject.Active = true;
        Raise(_tooltipDimmerObject, page.GetPopupDataStackCount() + 1);
    }

    protected override void OnUpdate()
    {
        if (!World.Input.IsPointerDown) EndTooltip();
        if (World.Input.WentUp) _closedByPress.Clear();
        if (UIManager.IsDimmerEnabled()) return;
        UpdateModeless();
        if (_pendingTooltip is not { } tooltip) return;
        _pendingTooltip = null;
        Push(new ModelessPopupData(tooltip.PopupID, tooltip.Param, null, ModelessAutoPopType.None, PopupType.Tooltip), tooltip.Pivot,
            tooltip.DirectionMask);
    }

    /// Wherever the finger was lifted, and whoever heard of it: nothing else would ever take the tooltip away.
    void EndTooltip()
    {
        if (_pendingTooltip is not null)
        {
            _pendingTooltip = null;
            _tooltipDimmerObject.Active = false;
        }
        if (Page?.GetCurrPopupData() is { PopupType: PopupType.Tooltip }) Pop();
    }

    /// What they stand beside is about to leave.
    public void PopModeless()
    {
        while (GetCurrPopupData() is { PopupType: PopupType.Modeless }) Pop();
    }

    /// Lets a touch close modeless popups. A pressed button asks for this at once, before it clicks.
    public void UpdateModeless()
    {
        if (!World.Input.WentDown || _touchFrame == World.Clock.Frame) return;
        _touchFrame = World.Clock.Frame;
        if (Page is not { } page || page.GetCurrPopupData() is not { PopupType: PopupType.Modeless or PopupType.Tooltip, Popup: not null }) return;

        Node? touched = null;
        foreach (var data in Enumerable.Reverse(page.GetPopupDataStack()))
        {
            if (data.PopupType == PopupType.Tooltip) continue;
            if (data is not ModelessPopupData { Popup: { } popup } modeless) return;
            touched ??= World.Pointer.Find(World.Input.PointerPosition, popup.Canvas)?.Node;
            var isTouched = touched?.FindUp<AUIComponent>() == popup;
            if (isTouched ? touched!.Tag == UIManagerCommon.TAG_MODELESS : modeless.ModelessAutoPopType == ModelessAutoPopType.BreakPopAtMe) return;
            if (!isTouched && modeless.ModelessAutoPopType == ModelessAutoPopType.None) continue;
            _closedByPress.Add(modeless);
            PopAt(page, page.GetIndexOfPopupData(modeless));
            if (isTouched) return;
        }
    }

    // ---- where an anchored popup stands

    /// On that side of the pivot which faces the middle of the screen, as far as the mask allows it, and never beyond the
    /// edges of the screen. Without a pivot in the middle.
    public DirectionFlag SetPosAgainstPivot(APopup popup, Node? pivot, DirectionFlag directionMask)
    {
        var node = popup.Node;
        node.Position = Vector2.Zero;
        if (pivot is null) return DirectionFlag.None;

        foreach (var group in node.FindAll<LayoutGroup>(false)) group.Rebuild();
        var content = BoundsOf(node);
        var target = (pivot.Rect?.WorldBox ?? new Box(pivot.WorldPosition.X, pivot.WorldPosition.Y, 0, 0)).Transform(ToLayer);
        var direction = ChooseDirection(target.Center, directionMask);
        if (direction == DirectionFlag.None) node.Position = target.Center;
        else node.Position = PlaceBeside(popup, content, target, direction) - content.Center;
        node.Position += Correct(popup, BoundsOf(node));
        return direction;
    }

    Matrix3x2 ToLayer => Matrix3x2.Invert(Node.WorldMatrix, out var inverse) ? inverse : Matrix3x2.Identity;

    /// Of all that is drawn, in the layer's units.
    Box BoundsOf(Node node)
    {
        Box? bounds = null;
        foreach (var drawable in node.FindAll<Drawable>(false)) bounds = bounds?.Union(drawable.WorldBounds) ?? drawable.WorldBounds;
        return bounds?.Transform(ToLayer) ?? default;
    }

    /// The one that points most nearly from there to the middle of the screen.
    static DirectionFlag ChooseDirection(Vector2 from, DirectionFlag mask)
    {
        var inwards = MathF.Atan2(from.Y / UIManager.I.ScreenHeight, from.X / UIManager.I.ScreenWidth) * (180 / MathF.PI) + 180;
        var directions = UIManagerCommon.DirectionMaskToDirectionList(mask);
        return directions.Count == 0
            ? DirectionFlag.None
            : directions.MinBy(direction => Math.Abs(MathF.IEEERemainder(UIManagerCommon.DirectionTypeToAngle(direction) - inwards, 360)));
    }

    /// Where the middle of the content goes.
    static Vector2 PlaceBeside(APopup popup, Box content, Box target, DirectionFlag direction)
    {
        const DirectionFlag Left = DirectionFlag.Left | DirectionFlag.LeftBottom | DirectionFlag.LeftTop;
        const DirectionFlag Right = DirectionFlag.Right | DirectionFlag.RightBottom | DirectionFlag.RightTop;
        const DirectionFlag Bottom = DirectionFlag.Bottom | DirectionFlag.LeftBottom | DirectionFlag.RightBottom;
        const DirectionFlag Top = DirectionFlag.Top | DirectionFlag.LeftTop | DirectionFlag.RightTop;
        var place = target.Center;
        if ((direction & Left) != 0) place.X = target.X - popup.LeftMargin - content.Width / 2;
        if ((direction & Right) != 0) place.X = target.Right + popup.RightMargin + content.Width / 2;
        if ((direction & Bottom) != 0) place.Y = target.Y - popup.BottomMargin - content.Height / 2;
        if ((direction & Top) != 0) place.Y = target.Top + popup.TopMargin + content.Height / 2;
        return place;
    }

    /// The way back onto the screen.
    static Vector2 Correct(APopup popup, Box content)
    {
        var edge = new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight) / 2;
        return Vector2.Max(new Vector2(popup.LeftMargin, popup.BottomMargin) - edge - content.Min, Vector2.Zero)
            + Vector2.Min(edge - new Vector2(popup.RightMargin, popup.TopMargin) - content.Max, Vector2.Zero);
    }
}
