namespace Fernwick;

/// <summary>The bar below the panels of a page, with a place for each of them. Dragging it drags the panels.</summary>
public class UIPanelMenu : Component, IDrag
{
    const float GrowSeconds = 0.22f;

    /// <summary>Scale of the icon of the panel with the focus.</summary>
    const float IconScale = 1.24f;

    /// <summary>Each child is a button with an "icon" and a "label", in the order of the panels.</summary>
    Node _places = null!;

    /// <summary>Lies behind the button of the panel in the middle.</summary>
    Node _cursorTransform = null!;

    readonly Color _labelOutline = Color.Parse("2A2060"), _focusedLabelOutline = Color.Parse("7A3A1C");

    protected APanelController Controller => field ??= Node.FindUp<APanelController>()!;

    protected override void OnCreate()
    {
        for (var i = 0; i < _places.Children.Length; i++)
        {
            var index = i;
            _places.Children[i].Require<UIButton>().Click += () => OnBtn(index);
        }
    }

    protected override void OnEnable() => Controller.OnChangeFocusedPanel += SetFocusedPanelMenuIcon;
    protected override void OnDisable() => Controller.OnChangeFocusedPanel -= SetFocusedPanelMenuIcon;

    protected virtual void SetFocusedPanelMenuIcon(int panelIndex)
    {
        for (var i = 0; i < _places.Children.Length; i++)
        {
            var (place, isFocused) = (_places.Children[i], i == panelIndex);
            place.Find("icon")!.ScaleTo(isFocused ? IconScale : 1, GrowSeconds).Ease(Ease.OutBack);
            place.Find("label")!.Require<Text>().OutlineColor = isFocused ? _focusedLabelOutline : _labelOutline;
        }
    }

    /// <summary>Returns whether this button leads to the panel with the focus: a touch then changes nothing.</summary>
    public bool IsHere(UIButton place) => place.Node == _places.Children[Controller.GetPanelIndex(Controller.GetFocusedPanelID())];

    void OnBtn(int panelIndex)
    {
        var panel = Controller.Units[panelIndex].PanelID;
        if (Controller.CanMove() && panel != Controller.GetFocusedPanelID()) Controller.MovePanelWithFocus(panel);
    }

    protected override void OnLateUpdate()
    {
        var (first, last) = (_places.Children[0].Rect!.WorldBox.Center.X, _places.Children[^1].Rect!.WorldBox.Center.X);
        _cursorTransform.WorldPosition = _cursorTransform.WorldPosition with { X = float.Lerp(first, last, Controller.ScrollPosition) };
    }

    public void OnBeginDrag(PointerPress press) => press.Dragged = Controller.ScrollRect.Node;
    public void OnDrag(PointerPress press) { }
    public void OnEndDrag(PointerPress press) { }
}
