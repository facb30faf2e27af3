namespace Fernwick;

/// <summary>A page of several panels side by side. The player swipes from one to the next or chooses it in a menu.
/// One of them has the focus.</summary>
public abstract partial class APanelController : APage
{
    /// <summary>State of the panels, kept as long as the page's entry is on the stack.</summary>
    public class PanelControllerData
    {
        public PanelID FocusedPanelID;
        public readonly Dictionary<PanelID, object> UnitDataDict = [];
    }

    /// <summary>The panels from left to right, in the content of the scroll view.</summary>
    readonly List<APanelUnit> _units = [];
    ScrollView _scrollRect = null!;

    /// <summary>Covers the panels while they move, so that no touch hits what passes by, or a panel that the player leaves.</summary>
    Node _panelDimmer = null!;

    internal ScrollView ScrollRect => _scrollRect;
    public IReadOnlyList<APanelUnit> Units => _units;
    public virtual PanelID DefaultFocusedPanelID => _units[0].PanelID;

    protected virtual PanelControllerData MakePanelControllerData() => new();

    public PanelControllerData GetPanelControllerData()
    {
        if (GetData() is PanelControllerData data) return data;
        data = MakePanelControllerData();
        SetData(data);
        return data;
    }

    public PanelID GetFocusedPanelID() => GetPanelControllerData().FocusedPanelID;
    public int GetPanelIndex(PanelID panelID) => _units.FindIndex(unit => unit.PanelID == panelID);

    /// <summary>Returns the panel with this ID, or the first panel if there is none.</summary>
    public APanelUnit GetPanelUnitbyPanelID(PanelID panelID)
    {
        if (GetPanelIndex(panelID) is >= 0 and var index) return _units[index];
        Log.Error("UI", $"{this} has no panel {panelID}, only {string.Join(",", _units.Select(unit => unit.PanelID))}.");
        return _units[0];
    }

    APanelUnit Focused => GetPanelUnitbyPanelID(GetFocusedPanelID());

    // ---- passing calls on to the panels

    protected override void Tell(Action<AUIComponent> hook)
    {
        base.Tell(hook);
        foreach (var unit in _units) hook(unit);
    }

    public override void __OnUISetSafeArea(Vector2 safeArea, Vector2 safeAreaCenter)
    {
        base.__OnUISetSafeArea(safeArea, safeAreaCenter);
        var screen = new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight);
        SetSize(_scrollRect.Node.Rect!, screen);
        _scrollRect.Content.Rect!.Size = screen with { X = screen.X * _units.Count };
        for (var i = 0; i < _units.Count; i++)
        {
            SetSize(_units[i].RectTransform, screen);
            _units[i].RectTransform.AnchoredPosition = new((i - (_units.Count - 1) / 2f) * screen.X, 0);
            _units[i].__OnUISetSafeArea(safeArea, safeAreaCenter);
        }
        ShowFocusedAtOnce();
    }

    static void SetSize(UIRect rect, Vector2 size)
    {
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f);
        rect.Size = size;
    }

    public override void __OnUIInit()
    {
        for (var i = 0; i < _units.Count; i++) _units[i].SetController(this, i);
        base.__OnUIInit();
    }

    public override void __OnUISetInfo()
    {
        if (GetFocusedPanelID() == PanelID.None) GetPanelControllerData().FocusedPanelID = DefaultFocusedPanelID;
        base.__OnUISetInfo();
    }

    /// <summary>Calls the page's own hook first, because it may choose another panel.
    /// Calls the hooks of the panels once the chosen one is in the middle.</summary>
    public override void __OnUIPush()
    {
        TryCallAction(OnUIPush);
        MovePanel_Directly_OnFocusedPanel();
        foreach (var unit in _units) unit.__OnUIPush();
    }

    public override void __OnUIRecover(PageID fromPageID)
    {
        base.__OnUIRecover(fromPageID);
        MovePanel_Directly_OnFocusedPanel();
    }

    // ---- popups and keys, which only the panel with the focus hears of

    public override void __OnUILoseFocus(PopupID fromPopupID)
    {
        base.__OnUILoseFocus(fromPopupID);
        Focused.__OnUILoseFocus(fromPopupID);
    }

    public override void __OnUIRegainFocus(PopupID fromPopupID)
    {
        base.__OnUIRegainFocus(fromPopupID);
        Focused.__OnUIRegainFocus(fromPopupID);
    }

    public override bool __OnUIBtnEscape() => Focused.__OnUIBtnEscape() || base.__OnUIBtnEscape();
    protected override bool OnPlayAuto(AutoPlayData autoPlayData) => Focused.PlayAuto(autoPlayData) || base.OnPlayAuto(autoPlayData);
    protected override bool OnStopAuto() => Focused.StopAuto() || base.OnStopAuto();
}
