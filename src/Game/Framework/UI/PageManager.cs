#pragma warning disable CS0067, CS0169, CS0414, CS0649
namespace Fernwick;

/// The stack of pages, of which the top one is shown. Its own node is the layer that the top page hangs on.
public sealed partial class PageManager : SingletonMonoBehaviour<PageManager>
{
    string _pageResourcePath = "UI/Prefab/Page/";

    /// Covered pages wait here, out of sight.
    Node _disabledTransform = null!;

    /// The lowest first.
    readonly List<PageData> _pageDataStack = [];

    /// After a page was shown, also when another one was taken off it.
    public event Action<PageData>? OnEnabledPage;

    /// At the very end of a push.
    public event Action<PageData>? OnPushedPage;

    public UIRect RectTransform => Node.AddRect();

    // ---- what stands on the stack

    public int GetPageDataStackCount() => _pageDataStack.Count;
    public PageData? GetCurrPageData() => _pageDataStack.Count > 0 ? _pageDataStack[^1] : null;
    public PageData? GetPageDataInStack(PageID pageID) => _pageDataStack.FindLast(data => data.PageID == pageID);
    public PageData[] GetPageDatasInStack(PageID pageID) => [.. _pageDataStack.Where(data => data.PageID == pageID)];
    public bool Contains(PageID pageID) => GetPageDataInStack(pageID) is not null;
    public string GetPagePath(PageID pageID) => Path.Combine(_pageResourcePath, $"{pageID}");

    public PageData? GetPageDataAt(int index)
    {
        if ((uint)index < (uint)_pageDataStack.Count) return _pageDataStack[index];
        Log.Error("UI", $"PageData index error. index : {index}");
        return null;
    }

    // ---- changes

    public void Push(PageID pageID, bool fade, object? param = null)
    {
    }

    public void Pop(bool fade)
    {
    }

    /// Without showing the page below: whoever calls this pushes the next one.
    public void PopWithNoUpdate(bool fade)
    {
    }

    public void PopWithNoUpdateUntil(PageID pageID)
    {
        while (GetCurrPageData() is { } top && top.PageID != pageID) PopWithNoUpdate(false);
    }

    /// Until that page is shown. Empties the stack when it is not there.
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
        PopWithNoUpdate(fade);
        Push(pageID, fade, param);
    }

    /// Frees the screens that nobody sees. They are made anew when they are shown again.
    public void ClearInstance()
    {
    }

    public void OnCustomApplicationPause(bool pauseStatus)
    {
    }

    public void OnCustomApplicationFocus(bool hasFocus)
    {
    }

    public void PrintStack() => Log.Info("UI", $"PageDataStack : {string.Join(" -> ", _pageDataStack.Select(data => data.PageID))}");
}
