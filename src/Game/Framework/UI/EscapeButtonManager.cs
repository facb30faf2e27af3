namespace Fernwick;

/// Brings the back key to the popups of the page, from the top one down, and then to the page.
public sealed class EscapeButtonManager : Component
{
    protected override void OnUpdate()
    {
        if (!World.Input.WasPressed(Key.Escape) || UIManager.IsOccupied) return;
        if (PageManager.I?.GetCurrPageData() is not { } page) return;
        foreach (var data in Enumerable.Reverse(page.GetPopupDataStack()))
        {
            if (data.PopupType == PopupType.Tooltip) return;
            if (data.Popup is { } popup && popup.__OnUIBtnEscape()) return;
        }
        page.Page?.__OnUIBtnEscape();
    }
}
