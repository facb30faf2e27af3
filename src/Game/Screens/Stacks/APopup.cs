namespace Fernwick;

/// A screen over the page. Its template is named after its PopupID.
public abstract partial class APopup : AUIComponent
{
    /// A click on the margin around it closes it, and so does the back key.
    bool _closeAtMarginClick = true;

    /// Darkens the margin around it.
    bool _showMarginBackground = true;

    bool _pushTween = true;

    UICanvasSortingOrderController[]? _sortingOrderControllers;

    public abstract PopupID PopupID { get; }

    /// The entry on the stack that this instance shows now.
    public PopupData? PopupData { get; set; }

    public virtual bool CloseAtMarginClick => _closeAtMarginClick;

    /// What has come by itself is closed by its X and the back key alone: a hasty hand still taps where the way on was.
    public virtual bool HearsMargin => CloseAtMarginClick && PopupData is not { ComesByItself: true };
    public virtual bool ShowMarginBackground => _showMarginBackground;

    /// How dark that is. What has no sheet of its own wants more, so that no words behind it are read with it.
    public float Darkness { get; private set; } = 0.55f;

    /// A place of its own, not a sheet over one: what opens here opens over it, and it stays in sight.
    public bool IsPlace { get; private set; }

    /// It shows a run of an event, and closes when a leap of the clock puts another one in its place.
    public virtual bool ShowsRun => false;

    /// Nothing else has opened over it, not even a bubble.
    protected bool IsInFront => PopupManager.I.GetCurrPopupData() == PopupData;

    /// Grows in when it is pushed.
    public virtual bool PushTween => _pushTween;

    /// Without it, a popped popup is out of sight before its hooks run.
    public bool PopTween { get; private set; } = true;

    // What an anchored popup leaves free beside its pivot and at the edges of the screen.
    public float LeftMargin { get; private set; } = 10;
    public float RightMargin { get; private set; } = 10;
    public float BottomMargin { get; private set; } = 10;
    public float TopMargin { get; private set; } = 10;

    public Canvas Canvas => field ??= Get<Canvas>() ?? Node.Add<Canvas>();

    /// Those of all canvases in this popup, its own among them.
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

    /// For what must be drawn at a certain place among the layers of the popup.
    protected virtual void OnUISetSortingOrder(int parentSortOrder, int sortOrder) { }

    public object? GetParam() => PopupData?.Param;

    /// What the screen itself keeps with its entry on the stack, whichever instance shows it.
    public object? GetData() => PopupData?.Data;
    public void SetData(object? data) => PopupData?.Data = data;

    /// Closes this one, whatever lies above it. One that has been closed meanwhile, by an earlier answer, stays so.
    public void Pop()
    {
        if (PopupData is not null) PopupManager.I.Pop(this);
    }

    /// The same once what has just covered it stands there: the player doesn't see it again.
    protected void PopBelow() => PopupManager.I.StartRoutine(ProcessPopBelow(PopupData));

    IEnumerator<Wait> ProcessPopBelow(PopupData? covered)
    {
        yield return Wait.NextFrame;
        if (PopupData == covered) Pop();
    }

    /// False keeps it open whatever the player does.
    protected virtual bool CanClosePopup() => ClaimResult is null;

    /// Takes the prize or result that this popup shows. Nobody leaves without it: the back key and the button that closes take it, too.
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
