namespace Fernwick;

/// The popups over the page: each page has a stack of its own. Its own node is the layer that shown popups hang on.
public sealed partial class PopupManager : SingletonComponent<PopupManager>
{
    string _popupResourcePath = "UI/Screens/Popup/";

    /// Popups of covered pages wait here, out of sight.
    Node _disabledTransform = null!;

    /// Far outside the screen.
    Vector2 _popupHidePos = new(10000, 0);

    /// At the very end of a push.
    public event Action<PopupData>? OnPushedPopup;

    static PageData? Page => PageManager.I?.GetCurrPageData();

    /// The current page; without one the log says so.
    static bool HasPage(out PageData page)
    {
        page = Page!;
        if (page is null) Log.Error("UI", "No page.");
        return page is not null;
    }

    // ---- what stands on the stack of the current page

    public int GetStackCount() => Page?.GetPopupDataStackCount() ?? 0;
    public PopupData? GetCurrPopupData() => HasPage(out var page) ? page.GetCurrPopupData() : null;
    public PopupData? GetPopupDataAt(int index) => HasPage(out var page) ? page.GetPopupDataAt(index) : null;

    /// The highest one.
    public PopupData? GetPopupData(PopupID popupID) => HasPage(out var page) ? page.Popups.LastOrDefault(data => data.PopupID == popupID) : null;
    public bool Contains(PopupID popupID) => HasPage(out var page) && page.Contains(popupID);
    public bool Contains(PopupType type) => HasPage(out var page) && page.Popups.Any(data => data.PopupType == type);

    /// Whose holds on the top dimmer are interrupted now, for the lowest popup first.
    public List<string> GetAllPopupDataPrevTopDimmerID() =>
        HasPage(out var page) ? [.. page.Popups.Select(static data => data.PrevTopDimmerID).OfType<string>()] : [];

    // ---- pushes

    /// Opens a modal popup. The hold on the top dimmer that is named is interrupted while it is open. In one that comes by itself, a touch
    /// that was on its way to what lay there before does nothing.
    public void Push(PopupID popupID, object? param = null, string? prevTopDimmerID = null, bool hidePrev = true, bool comesByItself = false) =>
        Push(new PopupData(popupID, PopupType.Modal, param) { ComesByItself = comesByItself }, null, DirectionFlag.None, prevTopDimmerID, hidePrev);

    void Push(PopupData data, Node? pivot, DirectionFlag directionMask, string? prevTopDimmerID = null, bool hidePrev = false)
    {
        if (!HasPage(out var page) || !Exists(data.PopupID)) return;
        // A bubble speaks of the screen on top, and goes with it.
        if (data.PopupType == PopupType.Modal) CloseBubbles(page);

        var covered = page.GetCurrPopupData();
        AUIComponent? focused = covered is null ? page.Page : covered.Popup;
        focused?.__OnUILoseFocus(data.PopupID);
        if (covered is not null && hidePrev) Hide(covered, true);
        // That hook may have moved on to another page.
        if (!HasPage(out page)) return;

        var popup = MakePopup(data);
        InterruptDimmer(data, prevTopDimmerID);
        page.PushPopupData(data);
        UpdateSiblings(page);
        popup.__OnUISetInfo();
        // Any hook may have closed it again.
        if (data.Popup != popup) return;

        var direction = SetPosAgainstPivot(popup, pivot, directionMask);
        (data as ModelessPopupData)?.SetPlace(direction, (pivot ?? popup.Node).WorldPosition);
        data.LocalPosition = popup.Node.Position;
        PrintStack();
        popup.__OnUIEnable();
        popup.__OnUIPush();
        if (data.Popup != popup) return;

        if (popup.PushTween)
        {
            // What was dark stays so until the popup is seen.
            Shade(Math.Max(DarknessBehind(covered?.Popup), data.PopupType == PopupType.Modal ? DarknessBehind(popup) : 0));
            StartRoutine(ProcessPlayPushTween(popup, data.ComesByItself ? Math.Max(popup.CalmSeconds, CalmOfSurprise) : popup.CalmSeconds));
        }
        Screens.Tell(OnPushedPopup, data);
    }

    void CloseBubbles(PageData page)
    {
        while (page.GetCurrPopupData() is { PopupType: PopupType.Modeless }) PopWithNoUpdate();
    }

    bool Exists(PopupID popupID) => Screens.Exists<APopup>(PathOf(popupID), "popup", popupID);
    string PathOf(PopupID popupID) => $"{_popupResourcePath}{popupID}";

    /// A screen that waits on a covered page and is the only one of its kind moves here; otherwise the entry gets a fresh one.
    APopup MakePopup(PopupData data)
    {
        var waiting = PageManager.I.CoveredPages.SelectMany(page => page.Popups)
            .FirstOrDefault(below => below.PopupID == data.PopupID && below.Popup is { Singleton: true });
        var popup = waiting?.Popup ?? Screens.Take<APopup>(PathOf(data.PopupID), Node);
        if (waiting is not null)
        {
            waiting.Popup = null;
            popup.Node.SetParent(Node);
        }
        popup.PopupData = data;
        return data.Popup = popup;
    }

    /// Gives the entry a screen again when it has lost it.
    APopup Restore(PopupData data)
    {
        if (data.Popup is { } known) return known;
        var popup = MakePopup(data);
        Hide(data, data.IsHidden);
        popup.__OnUISetInfo();
        return popup;
    }

    void Hide(PopupData data, bool isHidden)
    {
        data.IsHidden = isHidden && data.Popup is not { IsPlace: true };
        if (data.Popup is { } popup) popup.Node.Position = data.IsHidden ? _popupHidePos : data.LocalPosition;
    }

    /// All below the top one leave the sight of the page free, places too, or are back where they were.
    public void StepAside(bool isAside)
    {
        if (!HasPage(out var page)) return;
        foreach (var data in page.Popups.ToArray())
        {
            if (!isAside) Hide(data, data.IsHidden);
            else if (data != page.GetCurrPopupData() && data.Popup is { } popup) popup.Node.Position = _popupHidePos;
        }
    }

    // ---- pops

    public void Pop()
    {
        if (HasPage(out var page)) PopAt(page, page.GetPopupDataStackCount() - 1);
    }

    public void Pop(APopup popup)
    {
        if (HasPage(out var page)) PopAt(page, page.GetIndexOfPopupData(popup.PopupData));
    }

    public void Pop(PopupID popupID)
    {
        if (HasPage(out var page)) PopAt(page, page.GetLastIndexOfPopupDataByPopupID(popupID));
    }

    void PopAt(PageData page, int index)
    {
        if (page.GetPopupDataAt(index) is not { } data)
        {
            Log.Error("UI", "No popup.");
            return;
        }
        var wasOnTop = data == page.GetCurrPopupData();
        TakeOff(page, data);
        if (data.Popup is { PopTween: false } popup) popup.Node.SetParent(_disabledTransform);
        var below = index > 0 ? page.GetPopupDataAt(index - 1) : null;
        if (below is not null)
        {
            // What hid this one now hides the next.
            Hide(below, data.IsHidden);
            Restore(below);
        }
        UpdateSiblings(page);
        Close(data);
        PrintStack();

        // A hook may have opened the next one.
        if (!wasOnTop || page.GetCurrPopupData() != below || Page != page) return;
        AUIComponent? focused = below is null ? page.Page : below.Popup;
        focused?.__OnUIRegainFocus(data.PopupID);
    }

    /// Without a word to what lies below: whoever calls this pushes the next one.
    public PopupData? PopWithNoUpdate()
    {
        if (!HasPage(out var page)) return null;
        if (page.GetCurrPopupData() is not { } data)
        {
            Log.Error("UI", "No popup.");
            return null;
        }
        TakeOff(page, data);
        if (page.GetPopupDataStackCount() == 0) UpdateSiblings(page);
        Close(data);
        PrintStack();
        return data;
    }

    /// The same, until that popup is on top.
    public void PopWithNoUpdateUntil(PopupID popupID)
    {
        while (GetCurrPopupData() is { } top && top.PopupID != popupID) PopWithNoUpdate();
    }

    /// Until that popup is on top. Closes all when it is not there.
    public void PopUntil(PopupID popupID)
    {
        if (!HasPage(out var page)) return;
        while (page.GetCurrPopupData() is { } top && top.PopupID != popupID)
        {
            if (page.Popups is [.., var below, _] && below.PopupID == popupID) Pop();
            else PopWithNoUpdate();
        }
    }

    /// The new popup also takes over which hold on the top dimmer is interrupted, unless another one is named.
    public void Replace(PopupID popupID, object? param = null, string? prevTopDimmerID = null)
    {
        if (!Exists(popupID) || !HasPage(out var page)) return;
        CloseBubbles(page);
        var replaced = PopWithNoUpdate();
        Push(popupID, param, prevTopDimmerID ?? replaced?.PrevTopDimmerID, false);
    }

    /// Closes all popups of the current page.
    public void ClearPopups()
    {
        if (Page is { } page) ClearPopups(page);
    }

    internal void ClearPopups(PageData page)
    {
        var popups = page.GetPopupDataStack();
        page.ClearPopupDataStack();
        UpdateSiblings(page);
        for (var i = popups.Count - 1; i >= 0; i--)
        {
            ResumeDimmer(popups[i]);
            Close(popups[i]);
        }
        PrintStack();
    }

    /// What it has interrupted may not go on below a popup that stays open above it.
    static void TakeOff(PageData page, PopupData data)
    {
        var index = page.GetIndexOfPopupData(data);
        var above = page.Popups.ElementAtOrDefault(index + 1);
        page.PopPopupDataAt(index);
        if (above is { PrevTopDimmerID: null }) above.Interrupted = data.Interrupted;
        else ResumeDimmer(data);
    }

    static void Close(PopupData data)
    {
        data.Popup?.__OnUIPop();
        data.Popup?.__OnUIDisable();
        Free(data);
    }

    internal static void Free(PopupData data)
    {
        if (data.Popup is not { } popup) return;
        data.Popup = null;
        popup.PopupData = null;
        Screens.Return(popup);
    }

    // ---- a hold on the top dimmer that pauses while a popup is open, and while there are others that were opened over it

    static void InterruptDimmer(PopupData data, string? callID)
    {
        if (string.IsNullOrEmpty(callID) || TopDimmer.I is not { } dimmer) return;
        data.Interrupted = dimmer.Interrupt(callID);
        if (data.Interrupted is null && !IsInterrupted(callID)) Log.Error("UI", $"Dimmer is not contain. CallID: {callID}");
    }

    /// By a popup that is still open.
    static bool IsInterrupted(string callID) => Page is { } page && page.Popups.Any(data => data.PrevTopDimmerID == callID);

    static void ResumeDimmer(PopupData data) => data.Interrupted?.Dispose();

    // ---- with the page

    internal void CoverPopups(PageData page, PageID coverPageID)
    {
        for (var i = 0; i < page.GetPopupDataStackCount(); i++)
        {
            var data = page.Popups[i];
            if (data.Popup is not { } popup) continue;
            popup.__OnUICover(coverPageID);
            popup.Node.SetParent(_disabledTransform);
            popup.__OnUIDisable();
            // Its hooks may have closed it, and opened others that wait with the page too.
            if (page.GetIndexOfPopupData(data) < 0) i--;
        }
        HideMargins();
    }

    internal void RecoverPopups(PageData page, PageData fromPage)
    {
        foreach (var data in page.GetPopupDataStack())
        {
            // Any hook may close popups, or move on to yet another page.
            if (!IsOpen(page, data)) continue;
            var popup = Restore(data);
            if (!IsOpen(page, data)) continue;
            popup.Node.SetParent(Node);
            popup.__OnUIEnable();
            if (IsOpen(page, data)) popup.__OnUIRecover(fromPage.PageID);
        }
        UpdateSiblings();
    }

    static bool IsOpen(PageData page, PopupData data) => Page == page && page.GetIndexOfPopupData(data) >= 0;

    public void PrintStack()
    {
        if (UIManager.I?.EnabledPrintStack == true && Page is { } page)
            Log.Debug("UI", $"PopupDataStack : {string.Join(" -> ", page.Popups.Select(data => data.PopupID))}");
    }
}
