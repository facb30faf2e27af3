namespace Fernwick;

/// <summary>The popups over the page. Each page has a stack of its own. Visible popups are children of this node.</summary>
public sealed partial class PopupManager : SingletonComponent<PopupManager>
{
    string _popupResourcePath = "UI/Screens/Popup/";

    /// <summary>Holds the popups of covered pages, invisibly.</summary>
    Node _disabledTransform = null!;

    /// <summary>Position of hidden popups, far outside the screen.</summary>
    Vector2 _popupHidePos = new(10000, 0);

    /// <summary>Seconds after a tap that has closed the last popup in which another tap in the same place was still meant for it.</summary>
    const float SecondsOfLateTap = 0.7f;

    /// <summary>Raised at the very end of a push.</summary>
    public event Action<PopupData>? OnPushedPopup;

    static PageData? Page => PageManager.I?.GetCurrPageData();

    /// <summary>Returns false, and logs an error, if there is no page.</summary>
    static bool HasPage(out PageData page)
    {
        page = Page!;
        if (page is null) Log.Error("UI", "No page.");
        return page is not null;
    }

    // ---- looking at the stack of the current page

    public int GetStackCount() => Page?.GetPopupDataStackCount() ?? 0;
    public PopupData? GetCurrPopupData() => HasPage(out var page) ? page.GetCurrPopupData() : null;
    public PopupData? GetPopupDataAt(int index) => HasPage(out var page) ? page.GetPopupDataAt(index) : null;

    /// <summary>Returns the highest popup with this ID.</summary>
    public PopupData? GetPopupData(PopupID popupID) => HasPage(out var page) ? page.Popups.LastOrDefault(data => data.PopupID == popupID) : null;
    public bool Contains(PopupID popupID) => HasPage(out var page) && page.Contains(popupID);
    public bool Contains(PopupType type) => HasPage(out var page) && page.Popups.Any(data => data.PopupType == type);

    /// <summary>Returns the IDs of all holds on the top dimmer that popups interrupt, beginning with the lowest popup.</summary>
    public List<string> GetAllPopupDataPrevTopDimmerID() =>
        HasPage(out var page) ? [.. page.Popups.Select(static data => data.PrevTopDimmerID).OfType<string>()] : [];

    // ---- opening

    /// <summary>Opens a modal popup. `prevTopDimmerID`: the hold on the top dimmer that pauses while it is open.
    /// `comesByItself`: true if the game opens it. Touches are then ignored for a moment, because they were meant for something else.</summary>
    public void Push(PopupID popupID, object? param = null, string? prevTopDimmerID = null, bool hidePrev = true, bool comesByItself = false) =>
        Push(new PopupData(popupID, PopupType.Modal, param) { ComesByItself = comesByItself }, null, DirectionFlag.None, prevTopDimmerID, hidePrev);

    void Push(PopupData data, Node? pivot, DirectionFlag directionMask, string? prevTopDimmerID = null, bool hidePrev = false)
    {
        if (!HasPage(out var page) || !Exists(data.PopupID)) return;
        // A bubble belongs to the screen on top, and closes with it.
        if (data.PopupType == PopupType.Modal) CloseBubbles(page);

        var covered = page.GetCurrPopupData();
        AUIComponent? focused = covered is null ? page.Page : covered.Popup;
        focused?.__OnUILoseFocus(data.PopupID);
        if (covered is not null && hidePrev) Hide(covered, true);
        // The hook may have opened another page.
        if (!HasPage(out page)) return;

        var popup = MakePopup(data);
        InterruptDimmer(data, prevTopDimmerID);
        page.PushPopupData(data);
        UpdateSiblings(page);
        popup.__OnUISetInfo();
        // Any hook may have closed the popup again.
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
            // The screen stays dark until the popup appears.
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

    /// <summary>Takes the instance from a covered page if there may be only one (`Singleton`). Otherwise creates a new one.</summary>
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

    /// <summary>Creates the screen of an entry again if it has none.</summary>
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

    /// <summary>Moves all popups below the top one out of sight, so that the page can be seen, or back to their places.</summary>
    public void StepAside(bool isAside)
    {
        if (!HasPage(out var page)) return;
        foreach (var data in page.Popups.ToArray())
        {
            if (!isAside) Hide(data, data.IsHidden);
            else if (data != page.GetCurrPopupData() && data.Popup is { } popup) popup.Node.Position = _popupHidePos;
        }
    }

    // ---- closing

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
            // If this popup was hidden, the next one is hidden instead.
            Hide(below, data.IsHidden);
            Restore(below);
        }
        else if (data.PopupType == PopupType.Modal) World.Pointer.Press.EndOfDoubleTap = World.Pointer.Press.Began + SecondsOfLateTap;
        UpdateSiblings(page);
        Close(data);
        PrintStack();

        // A hook may have opened the next popup.
        if (!wasOnTop || page.GetCurrPopupData() != below || Page != page) return;
        AUIComponent? focused = below is null ? page.Page : below.Popup;
        focused?.__OnUIRegainFocus(data.PopupID);
    }

    /// <summary>Closes the top popup without telling the one below. For callers that open the next popup at once.</summary>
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

    /// <summary>Closes popups without telling those below, until this one is on top.</summary>
    public void PopWithNoUpdateUntil(PopupID popupID)
    {
        while (GetCurrPopupData() is { } top && top.PopupID != popupID) PopWithNoUpdate();
    }

    /// <summary>Closes popups until this one is on top. If it isn't there, all are closed.</summary>
    public void PopUntil(PopupID popupID)
    {
        if (!HasPage(out var page)) return;
        while (page.GetCurrPopupData() is { } top && top.PopupID != popupID)
        {
            if (page.Popups is [.., var below, _] && below.PopupID == popupID) Pop();
            else PopWithNoUpdate();
        }
    }

    /// <summary>Replaces the top popup. `prevTopDimmerID`: the hold on the top dimmer that pauses while the new popup is open;
    /// null for that of the old one.</summary>
    public void Replace(PopupID popupID, object? param = null, string? prevTopDimmerID = null)
    {
        if (!Exists(popupID) || !HasPage(out var page)) return;
        CloseBubbles(page);
        var replaced = PopWithNoUpdate();
        Push(popupID, param, prevTopDimmerID ?? replaced?.PrevTopDimmerID, false);
    }

    /// <summary>Closes all popups of the current page.</summary>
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

    /// <summary>Removes the popup from the stack, and resumes the hold on the top dimmer that the popup has paused. If the popup above has paused no
    /// hold itself, this hold stays paused until that popup closes.</summary>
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

    // ---- holds on the top dimmer that pause while a popup is open, and while others are open above it

    static void InterruptDimmer(PopupData data, string? callID)
    {
        if (string.IsNullOrEmpty(callID) || TopDimmer.I is not { } dimmer) return;
        data.Interrupted = dimmer.Interrupt(callID);
        if (data.Interrupted is null && !IsInterrupted(callID)) Log.Error("UI", $"Dimmer is not contain. CallID: {callID}");
    }

    /// <summary>True if an open popup has already interrupted the hold with this ID on the top dimmer.</summary>
    static bool IsInterrupted(string callID) => Page is { } page && page.Popups.Any(data => data.PrevTopDimmerID == callID);

    static void ResumeDimmer(PopupData data) => data.Interrupted?.Dispose();

    // ---- covering and showing the page

    internal void CoverPopups(PageData page, PageID coverPageID)
    {
        for (var i = 0; i < page.GetPopupDataStackCount(); i++)
        {
            var data = page.Popups[i];
            if (data.Popup is not { } popup) continue;
            popup.__OnUICover(coverPageID);
            popup.Node.SetParent(_disabledTransform);
            popup.__OnUIDisable();
            // The hooks may have closed this popup, or opened others.
            if (page.GetIndexOfPopupData(data) < 0) i--;
        }
        HideMargins();
    }

    internal void RecoverPopups(PageData page, PageData fromPage)
    {
        foreach (var data in page.GetPopupDataStack())
        {
            // Any hook may close popups, or open another page.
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
