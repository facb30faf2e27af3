namespace Fernwick;

/// Which popup is drawn above which, with the margin behind the topmost modal one.
public sealed partial class PopupManager
{
    /// Between two popups, so that each has room for layers of its own.
    int _sortingOrderTerm = 2000;

    /// Fills the screen. A click on it closes the top popup.
    UIButton _btnMargin = null!;

    /// Lies behind a tooltip and keeps the finger from everything else.
    Node _tooltipDimmerObject = null!;

    /// What of the margin hides while the progress dimmer is up.
    Node? MarginProgressDimmerState { get; set; }

    Color _btnMarginOriginColor;

    Image Margin => _btnMargin.Node.Require<Image>();

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnMarginOriginColor = Margin.Color;
        HideMargins();
    }

    void HideMargins()
    {
        _btnMargin.Node.Active = false;
        _tooltipDimmerObject.Active = false;
    }

    public void UpdateSiblings()
    {
        if (Page is { } page) UpdateSiblings(page);
    }

    void UpdateSiblings(PageData page)
    {
        var popups = page.GetPopupDataStack();
        var modal = popups.FindLastIndex(data => data.PopupType == PopupType.Modal);
        var isTooltip = popups is [.., { PopupType: PopupType.Tooltip }];
        _btnMargin.Node.Active = modal >= 0;
        _tooltipDimmerObject.Active = isTooltip;

        var position = modal < 0 ? 1 : 0;
        for (var i = 0; i < popups.Count; i++)
        {
            if (popups[i].Popup is not { } popup) continue;
            if (i == modal)
            {
                ShowMargin(popup.ShowMarginBackground);
                _btnMargin.Interactable = popup.CloseAtMarginClick;
                Raise(_btnMargin.Node, position++);
            }
            if (isTooltip && i == popups.Count - 1) Raise(_tooltipDimmerObject, position++);
            popup.Node.Index = position;
            popup.SetSortingOrder(SortingOrder, position++ * _sortingOrderTerm);
        }
    }

    int SortingOrder => Get<Canvas>()?.SortingOrder ?? 0;

    void Raise(Node layer, int position)
    {
        layer.Index = position;
        layer.Require<UICanvasSortingOrderController>().SetSortingOrder(SortingOrder, position * _sortingOrderTerm);
    }

    // Without its colour it still catches clicks.
    void ShowMargin(bool isVisible) => Margin.Color = isVisible ? _btnMarginOriginColor : Color.Clear;

    /// The click closes the top popup, whichever kind that is.
    public void OnBtnMargin()
    {
        if (GetCurrPopupData()?.Popup is { CanCloseByMargin: true } popup) popup.OnBtnClose();
    }

    /// For a close button that all popups share.
    public void OnBtnClose() => GetCurrPopupData()?.Popup?.OnBtnClose();

    public void ActivateBtnMargin() => _btnMargin.Node.Active = true;
    public void InactivateBtnMargin() => _btnMargin.Node.Active = false;

    /// Whether it answers clicks; it is seen either way.
    public void SetBtnMarginEnabled(bool enabled) => _btnMargin.Interactable = enabled;

    public void ActivePDimmerMarginState(bool isActive) => MarginProgressDimmerState?.Active = isActive;
}
