namespace Fernwick;

/// The bar below the panels of a page, with an icon for each of them. Dragging it drags the panels.
public class UIPanelMenu : Component, IDrag
{
    const float GrowSeconds = 0.22f;

    APanelController _controller = null!;
    ScrollView _scrollRect = null!;
    readonly List<Node> _iconImages = [];

    /// Stands behind the icon of the panel in the middle.
    Node _cursorTransform = null!;

    /// How much larger the icon of the focused panel is.
    readonly float _iconScale = 1.24f;

    protected override void OnEnable() => _controller.OnChangeFocusedPanel += SetFocusedPanelMenuIcon;
    protected override void OnDisable() => _controller.OnChangeFocusedPanel -= SetFocusedPanelMenuIcon;

    protected virtual void SetFocusedPanelMenuIcon(int panelIndex)
    {
        for (var i = 0; i < _iconImages.Count; i++) _iconImages[i].ScaleTo(i == panelIndex ? _iconScale : 1, GrowSeconds).Ease(Ease.OutBack);
    }

    void OnBtn(int panelIndex)
    {
        if (_controller.CanMove()) _controller.MovePanelWithFocus(_controller.Units[panelIndex].PanelID);
    }

    protected override void OnLateUpdate()
    {
        var (first, last) = (_iconImages[0].WorldPosition.X, _iconImages[^1].WorldPosition.X);
        _cursorTransform.WorldPosition = _cursorTransform.WorldPosition with { X = float.Lerp(first, last, _controller.ScrollPosition) };
    }

    public void OnBeginDrag(PointerPress press) => press.Dragged = _scrollRect.Node;
    public void OnDrag(PointerPress press) { }
    public void OnEndDrag(PointerPress press) { }
}
