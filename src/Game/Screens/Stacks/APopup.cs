namespace Fernwick;

/// <summary>A screen over the page. Its template is named after its PopupID.</summary>
public abstract partial class APopup : AUIComponent
{
    /// <summary>True if a click on the margin, or the back key, closes the popup.</summary>
    bool _closeAtMarginClick = true;

    /// <summary>True if the margin around the popup is darkened.</summary>
    bool _showMarginBackground = true;

    bool _pushTween = true;

    UICanvasSortingOrderController[]? _sortingOrderControllers;

    public abstract PopupID PopupID { get; }

    /// <summary>The entry on the stack that this instance shows now.</summary>
    public PopupData? PopupData { get; set; }

    public virtual bool CloseAtMarginClick => _closeAtMarginClick;

    /// <summary>True if a touch beside the popup closes it. False if the popup has opened by itself:
    /// the touch may have been meant for the screen below.</summary>
    public virtual bool HearsMargin => CloseAtMarginClick && PopupData is not { ComesByItself: true };
    public virtual bool ShowMarginBackground => _showMarginBackground;

    /// <summary>Alpha of the margin. Popups without a sheet of their own need more, so that texts behind them don't disturb.</summary>
    public float Darkness { get; private set; } = 0.55f;

    /// <summary>True if the popup is a place of its own: it stays visible while others are open above it.</summary>
    public bool IsPlace { get; private set; }

    /// <summary>True if the popup shows a run of an event, such as one race.
    /// The popup closes if the clock is set and the event gets another run.</summary>
    public virtual bool ShowsRun => false;

    /// <summary>True if nothing covers the popup, not even a bubble.</summary>
    protected bool IsInFront => PopupManager.I.GetCurrPopupData() == PopupData;

    /// <summary>True if the popup grows when it opens.</summary>
    public virtual bool PushTween => _pushTween;

    /// <summary>False if the popup disappears at once when it closes, before its hooks are called.</summary>
    public bool PopTween { get; private set; } = true;

    // Smallest distances of a bubble from the thing that it points at, and from the edges of the screen.
    public float LeftMargin { get; private set; } = 10;
    public float RightMargin { get; private set; } = 10;
    public float BottomMargin { get; private set; } = 10;
    public float TopMargin { get; private set; } = 10;

    public Canvas Canvas => field ??= Get<Canvas>() ?? Node.Add<Canvas>();

    /// <summary>Controllers of all canvases in this popup, including its own.</summary>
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

    /// <summary>Called when the sorting order of the popup changes, for parts that must follow.</summary>
    protected virtual void OnUISetSortingOrder(int parentSortOrder, int sortOrder) { }

    public object? GetParam() => PopupData?.Param;

    /// <summary>Data of the screen, stored with its entry on the stack: another instance that shows the entry finds it, too.</summary>
    public object? GetData() => PopupData?.Data;
    public void SetData(object? data) => PopupData?.Data = data;

    /// <summary>Closes this popup, whatever lies above it. Does nothing if it is closed already.</summary>
    public void Pop()
    {
        if (PopupData is not null) PopupManager.I.Pop(this);
    }

    /// <summary>Closes this popup once the one that has just covered it is shown, so that the player doesn't see it again.</summary>
    protected void PopBelow() => PopupManager.I.StartRoutine(ProcessPopBelow(PopupData));

    IEnumerator<Wait> ProcessPopBelow(PopupData? covered)
    {
        yield return Wait.NextFrame;
        if (PopupData == covered) Pop();
    }

    /// <summary>False if the player can't close the popup.</summary>
    protected virtual bool CanClosePopup() => ClaimResult is null;

    /// <summary>Takes the prize or result that this popup shows; null if there is none.
    /// The back key and the close button call it, too, so that nobody leaves without it.</summary>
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
