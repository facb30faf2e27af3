namespace Fernwick;

/// <summary>Effects of a page on the music that plays when it opens.</summary>
public enum BgmCheckType
{
    None = 0, Stop = 1,

    /// <summary>The music goes on, and comes back when the page is shown again.</summary>
    Check = 2,
}

/// <summary>A screen that fills the window. Its template is named after its PageID.</summary>
public abstract class APage : AUIComponent
{
    public abstract PageID PageID { get; }

    /// <summary>The entry on the stack that this instance shows now.</summary>
    public PageData? PageData { get; set; }

    // Counters and buttons that the top bar shows over this page.
    public bool ShowLife { get; protected set; }
    public bool ShowCoin { get; private set; }
    public bool ShowTicket { get; protected set; }
    public bool ShowEnergy { get; protected set; }
    public bool ShowOption { get; protected set; }

    public BgmCheckType BgmCheckType { get; private set; } = BgmCheckType.Check;

    /// <summary>Name of the page's own music; empty if it has none.</summary>
    public string BgmID { get; private set; } = "";

    public object? GetParam() => PageData?.Param;

    /// <summary>Data of the screen, stored with its entry on the stack: another instance that shows the entry finds it, too.</summary>
    public virtual object? GetData() => PageData?.Data;

    public virtual void SetData(object? data)
    {
        if (PageData is not null) PageData.Data = data;
    }

    public void Pop() => PageManager.I.Pop(true);

    public override void OnBtnClose() => Pop();
    protected override bool OnPlayAuto(AutoPlayData autoPlayData) => true;

    protected override bool OnUIBtnEscape()
    {
        if (PageManager.I.GetPageDataStackCount() > 1) PageManager.I.Pop(true);
        return true;
    }

    public override void __OnUISetInfo()
    {
        TryCallAction(static id => AnalyticsProxy.sceneViewEvent?.Invoke($"{id}", false), PageID);
        base.__OnUISetInfo();
    }
}
