namespace Fernwick;

/// <summary>The stack of pages. The top one is shown, as a child of this node.</summary>
public sealed partial class PageManager : SingletonComponent<PageManager>
{
    string _pageResourcePath = "UI/Screens/Page/";

    /// <summary>Holds the covered pages, invisibly.</summary>
    Node _disabledTransform = null!;

    /// <summary>Begins with the lowest page.</summary>
    readonly List<PageData> _pageDataStack = [];

    /// <summary>Raised when a page is shown, also after the one above it was popped.</summary>
    public event Action<PageData>? OnEnabledPage;

    /// <summary>Raised at the very end of a push.</summary>
    public event Action<PageData>? OnPushedPage;

    // ---- looking at the stack

    public int GetPageDataStackCount() => _pageDataStack.Count;
    public PageData? GetCurrPageData() => _pageDataStack.Count > 0 ? _pageDataStack[^1] : null;
    public PageData? GetPageDataInStack(PageID pageID) => _pageDataStack.FindLast(data => data.PageID == pageID);
    public PageData[] GetPageDatasInStack(PageID pageID) => [.. _pageDataStack.Where(data => data.PageID == pageID)];
    public bool Contains(PageID pageID) => GetPageDataInStack(pageID) is not null;
    public string GetPagePath(PageID pageID) => $"{_pageResourcePath}{pageID}";

    /// <summary>The pages below the top one, beginning with the lowest.</summary>
    internal IEnumerable<PageData> CoveredPages => _pageDataStack.SkipLast(1);

    public PageData? GetPageDataAt(int index)
    {
        if ((uint)index < (uint)_pageDataStack.Count) return _pageDataStack[index];
        Log.Error("UI", $"PageData index error. index : {index}");
        return null;
    }

    // ---- changes

    public void Push(PageID pageID, bool fade, object? param = null)
    {
        if (!Exists(pageID)) return;
        var covered = CoverCurrent(pageID, fade);
        var data = new PageData(pageID, param);
        var page = MakePage(data);
        _pageDataStack.Add(data);
        TopBar.I?.UpdateInfo(page);
        UpdateBgm(page);
        PrintStack();
        page.__OnUISetInfo();
        // Each hook may already have opened another page.
        if (IsShown(data)) page.__OnUIEnable();
        if (IsShown(data)) page.__OnUIPush();
        if (IsShown(data)) Screens.Tell(OnEnabledPage, data);
        if (fade) StartFade(new(true, covered, data));
        else if (IsShown(data)) page.__OnUIPushAfterFade();
        if (IsShown(data)) Screens.Tell(OnPushedPage, data);
    }

    public void Pop(bool fade)
    {
        if (TakeOff(fade, out var data) is not { } popped) return;
        if (data is not null) Recover(data, popped);
        PrintStack();
        if (fade) StartFade(new(false, popped, data));
        else if (data is not null && IsShown(data)) data.Page!.__OnUIRecoverAfterFade();
    }

    /// <summary>Pops the top page without showing the one below. For callers that push the next page at once.</summary>
    public void PopWithNoUpdate(bool fade)
    {
        if (TakeOff(fade, out _) is not { } popped) return;
        PrintStack();
        if (fade) StartFade(new(false, popped, null));
    }

    /// <summary>Pops pages without showing any, until this one is on top.</summary>
    public void PopWithNoUpdateUntil(PageID pageID)
    {
        while (GetCurrPageData() is { } top && top.PageID != pageID) PopWithNoUpdate(false);
    }

    /// <summary>Pops pages until this one is shown. If it isn't on the stack, all are popped.</summary>
    public void PopUntil(PageID pageID, bool fade)
    {
        while (GetCurrPageData() is { } top && top.PageID != pageID)
        {
            if (_pageDataStack.Count > 1 && _pageDataStack[^2].PageID == pageID) Pop(fade);
            else PopWithNoUpdate(false);
        }
    }

    public void Replace(PageID pageID, bool fade, object? param = null)
    {
        if (!Exists(pageID)) return;
        PopWithNoUpdate(fade);
        Push(pageID, fade, param);
    }

    bool Exists(PageID pageID) => Screens.Exists<APage>(GetPagePath(pageID), "page", pageID);
    bool IsShown(PageData data) => GetCurrPageData() == data && data.Page is not null;

    /// <summary>Returns the entry that the new page covers.</summary>
    PageData? CoverCurrent(PageID pageID, bool fade)
    {
        PageData? covered = null;
        while (true)
        {
            if (!fade || !IsOpenFade) FinishFade();
            // A hook may have opened another page, which must be covered, too.
            if (GetCurrPageData() is not { } data || data == covered) return covered;
            covered = data;
            data.Page?.__OnUICover(pageID);
            if (!fade) Park(data);
            PopupManager.I?.CoverPopups(data, pageID);
        }
    }

    void Park(PageData data)
    {
        if (data.Page is not { } page) return;
        page.Node.SetParent(_disabledTransform);
        page.__OnUIDisable();
    }

    void Recover(PageData data, PageData popped)
    {
        if (data.Page is { } parked) parked.Node.SetParent(Node);
        else MakePage(data).__OnUISetInfo();
        if (IsShown(data)) data.Page!.__OnUIEnable();
        if (IsShown(data)) data.Page!.__OnUIRecover(popped.PageID);
        if (IsShown(data)) Screens.Tell(OnEnabledPage, data);
        if (!IsShown(data)) return;
        TopBar.I?.UpdateInfo(data.Page!);
        UpdateBgm(data.Page!);
        PopupManager.I?.RecoverPopups(data, popped);
    }

    /// <summary>Removes the top entry and returns it. With a fade, its screen stays until that has ended.
    /// `uncovered`: the entry below, or null if a hook has already opened yet another page.</summary>
    PageData? TakeOff(bool fade, out PageData? uncovered)
    {
        FinishFade();
        uncovered = CoveredPages.LastOrDefault();
        if (GetCurrPageData() is not { } data)
        {
            Log.Error("UI", "Failed to pop page. No page in stack.");
            return null;
        }
        PopupManager.I?.ClearPopups(data);
        if (!data.IsLeaving)
        {
            data.IsLeaving = true;
            data.Page?.__OnUIPop();
        }
        // The hook may have popped the page itself, or opened popups that must go with it.
        if (!_pageDataStack.Remove(data)) return null;
        if (data.GetPopupDataStackCount() > 0) PopupManager.I?.ClearPopups(data);
        if (!fade) Drop(data);
        if (GetCurrPageData() != uncovered) uncovered = null;
        return data;
    }

    void Drop(PageData data)
    {
        data.Page?.__OnUIDisable();
        Free(data);
    }

    static void Free(PageData data)
    {
        if (data.Page is not { } page) return;
        data.Page = null;
        page.PageData = null;
        Screens.Return(page);
    }

    /// <summary>Takes the instance from an entry further down if there may be only one (`Singleton`). Otherwise creates a new one.</summary>
    APage MakePage(PageData data)
    {
        var waiting = CoveredPages.FirstOrDefault(below => below.PageID == data.PageID && below.Page is { Singleton: true });
        var page = waiting?.Page ?? Screens.Take<APage>(GetPagePath(data.PageID), Node);
        if (waiting is not null)
        {
            waiting.Page = null;
            page.Node.SetParent(Node);
        }
        page.PageData = data;
        return data.Page = page;
    }

    /// <summary>Frees all screens that are covered. They are created again when they are needed.</summary>
    public void ClearInstance()
    {
        FinishFade();
        foreach (var data in CoveredPages)
        {
            foreach (var popup in data.Popups) PopupManager.Free(popup);
            Free(data);
        }
    }

    // ---- pause and focus of the application, and its window

    public void OnCustomApplicationPause(bool pauseStatus)
    {
        if (GetCurrPageData() is not { Page: { } page } data) return;
        page.__OnUIApplicationPause(pauseStatus);
        foreach (var popup in data.GetPopupDataStack()) popup.Popup?.__OnUIApplicationPause(pauseStatus);
    }

    public void OnCustomApplicationFocus(bool hasFocus)
    {
        if (GetCurrPageData() is not { Page: { } page } data) return;
        page.__OnUIApplicationFocus(hasFocus);
        foreach (var popup in data.GetPopupDataStack()) popup.Popup?.__OnUIApplicationFocus(hasFocus);
    }

    /// <summary>Called when the window was resized.</summary>
    internal void SetSafeAreas()
    {
        foreach (var data in _pageDataStack.ToArray())
        {
            if (data.Page is { } page) Screens.SetSafeArea(page);
            foreach (var popup in data.GetPopupDataStack()) if (popup.Popup is { } open) Screens.SetSafeArea(open);
        }
    }

    public void PrintStack()
    {
        if (UIManager.I?.EnabledPrintStack == true)
            Log.Debug("UI", $"PageDataStack : {string.Join(" -> ", _pageDataStack.Select(data => data.PageID))}");
    }
}
