namespace Fernwick;

/// <summary>Popups beside something on the screen: modeless ones, which a touch closes, and tooltips,
/// which stay as long as the finger is held.</summary>
public sealed partial class PopupManager
{
    readonly record struct Tooltip(PopupID PopupID, object? Param, Node Pivot, DirectionFlag DirectionMask);

    /// <summary>The tooltip that opens as soon as no dimmer is held.</summary>
    Tooltip? _pendingTooltip;

    /// <summary>Popups that the current press has closed: the same press must not open them again.</summary>
    readonly List<ModelessPopupData> _closedByPress = [];

    /// <summary>Frame in which `UpdateModeless` has already dealt with the touch.</summary>
    long _touchFrame;

    /// <summary>Opens a popup beside the pivot. Returns false if the current press has just closed it, or if something covers the pivot, such as the
    /// dark screen of a lesson.</summary>
    public bool PushModeless(PopupID popupID, object? param, Node? pivotRectTransform, DirectionFlag directionMask, string? callID = null,
        ModelessAutoPopType modelessAutoPopType = ModelessAutoPopType.PopMe)
    {
        if (!string.IsNullOrEmpty(callID) && IsTempPopedCallID(popupID, callID) || pivotRectTransform is not null && !IsOnTop(pivotRectTransform)
            || World.FindTag(NodeTags.Screen) is not null) return false;
        Push(new ModelessPopupData(popupID, param, callID, modelessAutoPopType), pivotRectTransform, directionMask);
        return true;
    }

    /// <summary>Returns whether no other popup covers the screen that this node belongs to. Bubbles don't count.</summary>
    public bool IsOnTop(Node node) => Screens.Of(node) is not { } screen || Page is { } page
        && screen == (page.Popups.LastOrDefault(static data => data.PopupType == PopupType.Modal)?.Popup ?? (AUIComponent?)page.Page);

    /// <summary>Returns whether the current press has closed this popup of this caller.</summary>
    public bool IsTempPopedCallID(PopupID popupID, string? callID) => _closedByPress.Exists(data => data.PopupID == popupID && data.CallID == callID);

    /// <summary>True if the current press has closed a bubble: the player may have wanted nothing else.</summary>
    public bool HasClosedByPress => _closedByPress.Count > 0;

    /// <summary>Shows a popup beside the pivot as long as the finger is held.</summary>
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

    /// <summary>Closes the tooltip as soon as no finger is down, wherever it was lifted.</summary>
    void EndTooltip()
    {
        if (_pendingTooltip is not null)
        {
            _pendingTooltip = null;
            _tooltipDimmerObject.Active = false;
        }
        if (Page?.GetCurrPopupData() is { PopupType: PopupType.Tooltip }) Pop();
    }

    /// <summary>Closes all bubbles, because what they stand beside disappears.</summary>
    public void PopModeless()
    {
        while (GetCurrPopupData() is { PopupType: PopupType.Modeless }) Pop();
    }

    /// <summary>Closes modeless popups if there was a touch. A pressed button calls this at once, before its click.</summary>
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
            if (isTouched ? touched!.Tag == UIManagerCommon.TagModeless : modeless.ModelessAutoPopType == ModelessAutoPopType.BreakPopAtMe) return;
            if (!isTouched && modeless.ModelessAutoPopType == ModelessAutoPopType.None) continue;
            _closedByPress.Add(modeless);
            PopAt(page, page.GetIndexOfPopupData(modeless));
            if (isTouched) return;
        }
    }
}
