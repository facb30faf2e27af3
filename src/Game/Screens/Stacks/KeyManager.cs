namespace Fernwick;

/// <summary>Passes keys on to the screens. Escape, the back key, goes to the popups from the top one down, and then to the page.
/// Return presses the primary button of the top screen, and the arrows move the panels.</summary>
public sealed class KeyManager : Component
{
    protected override void OnUpdate()
    {
        var keys = World.Input.Keys;
        for (var i = 0; i < keys.Count; i++)
        {
            var press = keys[i];
            if (press.IsRepeat || UIManager.IsDimmerEnabled() || BehaviorTreeManager.I is { IsShowing: true }
                || PageManager.I?.GetCurrPageData() is not { } page) continue;
            if (press.Key == Key.Escape) GoBack(page);
            if (press.Key == Key.Return) Confirm(page);
            if (press.Key is Key.Left or Key.Right && page is { Page: APanelController panels } && page.GetPopupDataStackCount() == 0)
                panels.MoveBy(press.Key == Key.Left ? -1 : 1);
        }
    }

    static void GoBack(PageData page)
    {
        // A bubble that came by itself is closed together with the popup below it. If there is only the page below, nothing else is closed.
        var count = page.GetPopupDataStackCount();
        while (page.GetCurrPopupData() is { PopupType: PopupType.Modeless, Popup: ATip { ComesByItself: true } }) PopupManager.I.Pop();
        if (count > 0 && page.GetPopupDataStackCount() == 0) return;
        foreach (var data in Enumerable.Reverse(page.GetPopupDataStack()))
        {
            if (data.PopupType == PopupType.Tooltip) return;
            if (data.Popup is { } popup && popup.__OnUIBtnEscape()) return;
        }
        page.Page?.__OnUIBtnEscape();
    }

    void Confirm(PageData page)
    {
        // Return ends a line while the player types.
        if (InputField.Focused(World) is not null) return;
        // Return is meant for the screen on which a bubble stands.
        PopupManager.I.PopModeless();
        var top = page.GetCurrPopupData() is { } popup ? popup.Popup?.Node : page.Page?.Node;
        top?.FindAll<UIButton>(false).Find(static button => button.IsPrimary)?.Press();
    }
}
