namespace Fernwick;

/// One of the screens that lie side by side on a page. It hears all that the page hears, and who has the player's attention.
public abstract class APanelUnit : AUIComponent
{
    public abstract PanelID PanelID { get; }

    public APanelController Controller { get; private set; } = null!;
    public int UnitIndex { get; private set; } = -1;

    /// Off: the player can't swipe away from it.
    public bool PanelMovable { get; set; } = true;

    internal void SetController(APanelController controller, int index) => (Controller, UnitIndex) = (controller, index);

    /// What this panel keeps with the page's entry on the stack, whichever instance shows it.
    public object? GetUnitData() => Controller.GetPanelControllerData().UnitDataDict.GetValueOrDefault(PanelID);
    public void SetUnitData(object data) => Controller.GetPanelControllerData().UnitDataDict[PanelID] = data;

    public override void OnBtnClose() => Controller.OnBtnClose();
    protected override bool OnPlayAuto(AutoPlayData autoPlayData) => false;
    protected override bool OnStopAuto() => false;
    protected override bool OnUIBtnEscape() => false;

    // ---- hooks; when they come, the focus has already changed

    protected virtual void OnUIBeginDrag() { }
    protected virtual void OnUIEndDrag() { }
    protected virtual void OnUIPanelGainFocus() { }
    protected virtual void OnUIPanelLoseFocus() { }
    protected virtual void OnUIOtherPanelGainFocus(PanelID focusedPanelID) { }
    protected virtual void OnUIOtherPanelLoseFocus(PanelID focusedPanelID) { }

    /// Before it gains the focus, if another one had it.
    protected virtual void OnUIPanelMovedFromOtherPanel(PanelID prevPanelID) { }

    /// It has come to rest in the middle.
    protected virtual void OnUIPanelEndMove() { }

    // ---- for the controller

    internal void __OnUIBeginDrag() => TryCallAction(OnUIBeginDrag);
    internal void __OnUIEndDrag() => TryCallAction(OnUIEndDrag);
    internal void __OnUIPanelEndMove() => TryCallAction(OnUIPanelEndMove);

    internal void __OnUILoseFocusOf(PanelID focused)
    {
        if (focused == PanelID) TryCallAction(OnUIPanelLoseFocus);
        else TryCallAction(OnUIOtherPanelLoseFocus, focused);
    }

    internal void __OnUIGainFocusOf(PanelID focused, PanelID prev)
    {
        if (focused != PanelID)
        {
            TryCallAction(OnUIOtherPanelGainFocus, focused);
            return;
        }
        if (prev != focused) TryCallAction(OnUIPanelMovedFromOtherPanel, prev);
        TryCallAction(OnUIPanelGainFocus);
    }
}
