#pragma warning disable CS0067, CS0169, CS0414, CS0649
namespace Fernwick;

/// The popups over the page: each page has a stack of its own. Its own node is the layer that shown popups hang on.
public sealed partial class PopupManager : SingletonMonoBehaviour<PopupManager>
{
    string _popupResourcePath = "UI/Prefab/Popup/";

    /// Popups of covered pages wait here, out of sight.
    Node _disabledTransform = null!;

    /// At the very end of a push.
    public event Action<PopupData>? OnPushedPopup;

    public UIRect RectTransform => Node.AddRect();
    static PageData? Page => PageManager.I?.GetCurrPageData();

    // ---- what stands on the stack of the current page

    public int GetStackCount() => Page?.GetPopupDataStackCount() ?? 0;
    public PopupData? GetCurrPopupData() => Page?.GetCurrPopupData();
    public PopupData? GetPopupDataAt(int index) => Page?.GetPopupDataAt(index);
    public PopupData? GetPopupData(PopupID popupID) => Page?.GetPopupDataStack().FindLast(data => data.PopupID == popupID);
    public bool Contains(PopupID popupID) => Page?.Contains(popupID) ?? false;
    public bool Contains(PopupType type) => Page?.GetPopupDataStack().Exists(data => data.PopupType == type) ?? false;
    public List<string> GetAllPopupDataPrevTopDimmerID() => [];

    // ---- pushes

    /// Opens a modal popup. The hold on the top dimmer that is named is interrupted while it is open.
    public void Push(PopupID popupID, object? param = null, string? prevTopDimmerID = null, bool hidePrev = true) { }

    /// Opens a popup beside the pivot. False when the press that asks for it has just closed it.
    public bool PushModeless(PopupID popupID, object? param, Node pivotRectTransform, DirectionFlag directionMask, string? callID = null,
        ModelessAutoPopType modelessAutoPopType = ModelessAutoPopType.PopMe) => false;

    /// Shows a popup beside the pivot for as long as the finger is held.
    public void PushTooltip(PopupID popupID, object? param, Node pivotRectTransform, DirectionFlag directionMask) { }

    /// Whether the press in progress closed this popup of this caller.
    public bool IsTempPopedCallID(PopupID popupID, string? callID) => false;

    // ---- pops

    public void Pop() { }
    public void Pop(APopup popup) { }
    public void Pop(PopupID popupID) { }

    /// Without a word to what lies below: whoever calls this pushes the next one.
    public PopupData? PopWithNoUpdate() => null;
    public void PopWithNoUpdateUntil(PopupID popupID) { }

    /// Until that popup is on top. Closes all when it is not there.
    public void PopUntil(PopupID popupID) { }
    public void Replace(PopupID popupID, object? param = null, string? prevTopDimmerID = null) { }
    public void ClearPopups() { }

    // ---- the margin behind the topmost modal popup

    public void OnBtnMargin() { }
    public void OnBtnClose() => GetCurrPopupData()?.Popup?.OnBtnClose();
    public void ActivateBtnMargin() { }
    public void InactivateBtnMargin() { }

    /// Whether it answers clicks; it is seen either way.
    public void SetBtnMarginEnabled(bool enabled) { }
    public void ActivePDimmerMarginState(bool isActive) { }

    /// Shrinks the popup out, lets it change, and grows it in again.
    public void PlayPushAndPopAnimation(APopup popup, Action? middleCallback, Action? callback = null) { }
}
