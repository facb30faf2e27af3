namespace Fernwick;

/// <summary>One of the panels that lie side by side on a page. The page calls the panel's hooks,
/// also when another panel gains or loses the focus.</summary>
public abstract class APanelUnit : AUIComponent
{
    public abstract PanelID PanelID { get; }

    public APanelController Controller { get; private set; } = null!;
    public int UnitIndex { get; private set; } = -1;

    /// <summary>False if the player can't swipe away from this panel.</summary>
    public bool PanelMovable { get; set; } = true;

    internal void SetController(APanelController controller, int index) => (Controller, UnitIndex) = (controller, index);

    /// <summary>Data of the panel, stored with the page's entry on the stack: another instance that shows the entry finds it, too.</summary>
    public object? GetUnitData() => Controller.GetPanelControllerData().UnitDataDict.GetValueOrDefault(PanelID);
    public void SetUnitData(object data) => Controller.GetPanelControllerData().UnitDataDict[PanelID] = data;

    public override void OnBtnClose() => Controller.OnBtnClose();
    protected override bool OnPlayAuto(AutoPlayData autoPlayData) => false;
    protected override bool OnStopAuto() => false;
    protected override bool OnUIBtnEscape() => false;

    // ---- hooks; the focus has already changed when they are called

    protected virtual void OnUIBeginDrag() { }
    protected virtual void OnUIEndDrag() { }
    protected virtual void OnUIPanelGainFocus() { }
    protected virtual void OnUIPanelLoseFocus() { }
    protected virtual void OnUIOtherPanelGainFocus(PanelID focusedPanelID) { }
    protected virtual void OnUIOtherPanelLoseFocus(PanelID focusedPanelID) { }

    /// <summary>Called before the panel gains the focus, if another one had it.</summary>
    protected virtual void OnUIPanelMovedFromOtherPanel(PanelID prevPanelID) { }

    /// <summary>Called when the panel has stopped in the middle.</summary>
    protected virtual void OnUIPanelEndMove() { }

    // ---- called by the controller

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
