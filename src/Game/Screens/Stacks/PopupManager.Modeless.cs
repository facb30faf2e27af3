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

    /// Opens a popup beside the pivot. False when the press that asks for it has just closed it, or when something lies over the pivot:
    /// in the dark of a lesson, nobody could read it.
    public bool PushModeless(PopupID popupID, object? param, Node? pivotRectTransform, DirectionFlag directionMask, string? callID = null,
        ModelessAutoPopType modelessAutoPopType = ModelessAutoPopType.PopMe)
    {
        if (!string.IsNullOrEmpty(callID) && IsTempPopedCallID(popupID, callID) || pivotRectTransform is not null && !IsOnTop(pivotRectTransform)
            || World.FindTag(NodeTags.SCREEN) is not null) return false;
        Push(new ModelessPopupData(popupID, param, callID, modelessAutoPopType), pivotRectTransform, directionMask);
        return true;
    }

    /// Whether the screen that it belongs to can be used now: no other popup has opened over it. Bubbles don't count.
    public bool IsOnTop(Node node) => Screens.Of(node) is not { } screen || Page is { } page
        && screen == (page.Popups.LastOrDefault(static data => data.PopupType == PopupType.Modal)?.Popup ?? (AUIComponent?)page.Page);

    /// Whether the press in progress closed this popup of this caller.
    public bool IsTempPopedCallID(PopupID popupID, string? callID) => _closedByPress.Exists(data => data.PopupID == popupID && data.CallID == callID);

    /// The press in progress has closed a bubble, and may have meant no more than that.
    public bool HasClosedByPress => _closedByPress.Count > 0;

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
}
