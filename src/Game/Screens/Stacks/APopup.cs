namespace Fernwick;

/// A screen over the page. Its template is named after its PopupID.
public abstract partial class APopup : AUIComponent
{
    /// True if a click on the margin, or the back key, closes the popup.
    bool _closeAtMarginClick = true;

    /// True if the margin around the popup is darkened.
    bool _showMarginBackground = true;

    bool _pushTween = true;

    UICanvasSortingOrderController[]? _sortingOrderControllers;

    public abstract PopupID PopupID { get; }

    /// The entry on the stack that this instance shows now.
    public PopupData? PopupData { get; set; }

    public virtual bool CloseAtMarginClick => _closeAtMarginClick;

    /// True if a touch beside the popup closes it. False if the popup has opened by itself: the touch may have been meant for the screen below.
    public virtual bool HearsMargin => CloseAtMarginClick && PopupData is not { ComesByItself: true };
    public virtual bool ShowMarginBackground => _showMarginBackground;

    /// Alpha of the margin. Popups without a sheet of their own need more, so that texts behind them don't disturb.
    public float Darkness { get; private set; } = 0.55f;

    /// True if the popup is a place of its own: it stays visible while others are open above it.
    public bool IsPlace { get; private set; }

    /// True if the popup shows a run of an event, such as one race. The popup closes if the clock is set and the event gets another run.
    public virtual bool ShowsRun => false;

    /// True if nothing covers the popup, not even a bubble.
    protected bool IsInFront => PopupManager.I.GetCurrPopupData() == PopupData;

    /// True if the popup grows when it opens.
    public virtual bool PushTween => _pushTween;

    /// False if the popup disappears at once when it closes, before its hooks are called.
    public bool PopTween { get; private set; } = true;

    // Smallest distances of a bubble from the thing that it points at, and from the edges of the screen.
    public float LeftMargin { get; private set; } = 10;
    public float RightMargin { get; private set; } = 10;
    public float BottomMargin { get; private set; } = 10;
    public float TopMargin { get; private set; } = 10;

    public Canvas Canvas => field ??= Get<Canvas>() ?? Node.Add<Canvas>();

    /// Controllers of all canvases in this popup, including its own.
    public UICanvasSortingOrderController[] SortingOrderControllers => _sortingOrderControllers ??= FindSortingOrderControllers();

    UICanvasSortingOrderController[] FindSortingOrderControllers()
    {
        if (Canvas.Get<UICanvasSortingOrderController>() is null) Node.Add<UICanvasSortingOrderController>();
        return [.. Node.FindAll<UICanvasSortingOrderController>()];
    }

    public int GetSortingOrder() => Canvas.SortingOrder;

    public void SetSortingOrder(int parentSortOrder, int sortOrder)
    {
        foreach (var controller in SortingOrderControllers) controller.SetSortingOrder(parentSortOrder, sortOrder);
        TryCallAction(OnUISetSortingOrder, parentSortOrder, sortOrder);
    }

    /// Called when the sorting order of the popup changes, for parts that must follow.
    protected virtual void OnUISetSortingOrder(int parentSortOrder, int sortOrder) { }

    public object? GetParam() => PopupData?.Param;

    /// Data of the screen, stored with its entry on the stack: another instance that shows the entry finds it, too.
    public object? GetData() => PopupData?.Data;
    public void SetData(object? data) => PopupData?.Data = data;

    /// Closes this popup, whatever lies above it. Does nothing if it is closed already.
    public void Pop()
    {
        if (PopupData is not null) PopupManager.I.Pop(this);
    }

    /// Closes this popup once the one that has just covered it is shown, so that the player doesn't see it again.
    protected void PopBelow() => PopupManager.I.StartRoutine(ProcessPopBelow(PopupData));

    IEnumerator<Wait> ProcessPopBelow(PopupData? covered)
    {
        yield return Wait.NextFrame;
        if (PopupData == covered) Pop();
    }

    /// False if the player can't close the popup.
    protected virtual bool CanClosePopup() => ClaimResult is null;

    /// Takes the prize or result that this popup shows; null if there is none. The back key and the close button call it, too, so that nobody leaves
    /// without it.
    protected virtual Action? ClaimResult => null;
    public bool CanCloseByMargin => HearsMargin && CanClosePopup();

    public override void OnBtnClose()
    {
        if (ClaimResult is { } claim) claim();
        else if (CanClosePopup()) Pop();
    }

    protected override bool OnUIBtnEscape()
    {
        if (ClaimResult is { } claim) claim();
        else if (CloseAtMarginClick && CanClosePopup()) Pop();
        return true;
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnClose();
        return true;
    }

    public override void __OnUISetInfo()
    {
        TryCallAction(static id => AnalyticsProxy.sceneViewEvent?.Invoke($"{id}", true), PopupID);
        base.__OnUISetInfo();
    }
}
