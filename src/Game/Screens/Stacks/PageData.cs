namespace Fernwick;

/// <summary>An entry of the page stack, with the popups that are open over it.</summary>
public sealed class PageData(PageID pageID, object? param)
{
    readonly List<PopupData> _popupDataStack = [];

    public PageID PageID { get; } = pageID;
    public object? Param { get; } = param;

    /// <summary>The instance that shows this entry; null after another entry has taken the instance, or when it was freed.</summary>
    public APage? Page { get; set; }

    /// <summary>Name of the music that played when the page was first shown.</summary>
    public string BgmID { get; set; } = "";

    /// <summary>Data that the screen stores here.</summary>
    public object? Data { get; set; }

    /// <summary>True once the screen was told that it is popped.</summary>
    internal bool IsLeaving { get; set; }

    // ---- popups, the lowest first

    /// <summary>The list itself, not a copy. Copy it before you call screens, which may change it.</summary>
    internal IReadOnlyList<PopupData> Popups => _popupDataStack;
    public List<PopupData> GetPopupDataStack() => [.. _popupDataStack];
    public int GetPopupDataStackCount() => _popupDataStack.Count;
    public PopupData? GetCurrPopupData() => _popupDataStack.Count > 0 ? _popupDataStack[^1] : null;

    public PopupData? GetPopupDataAt(int index)
    {
        if ((uint)index < (uint)_popupDataStack.Count) return _popupDataStack[index];
        Log.Error("UI", $"PopupData index error. index : {index}");
        return null;
    }

    public int GetIndexOfPopupData(PopupData? popupData) => popupData is null ? -1 : _popupDataStack.IndexOf(popupData);

    public int GetLastIndexOfPopupDataByPopupID(PopupID popupID)
    {
        // A plain loop allocates nothing: `Contains` is called in every frame.
        var index = _popupDataStack.Count - 1;
        while (index >= 0 && _popupDataStack[index].PopupID != popupID) index--;
        return index;
    }

    public bool Contains(PopupID popupID) => GetLastIndexOfPopupDataByPopupID(popupID) >= 0;

    public void PushPopupData(PopupData popupData) => _popupDataStack.Add(popupData);

    public void PopPopupDataAt(int index)
    {
        if ((uint)index < (uint)_popupDataStack.Count) _popupDataStack.RemoveAt(index);
    }

    public void ClearPopupDataStack() => _popupDataStack.Clear();
}
