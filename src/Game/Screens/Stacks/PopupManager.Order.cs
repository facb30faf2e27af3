namespace Fernwick;

/// <summary>Sorts the layers: each popup above the last one, and the margin behind the top modal one.</summary>
public sealed partial class PopupManager
{
    /// <summary>Distance between the sorting orders of two popups. Each has room for layers of its own.</summary>
    int _sortingOrderTerm = 2000;

    const float ShadeDuration = 0.18f;

    /// <summary>Fills the screen. A click on it closes the top popup.</summary>
    UIButton _btnMargin = null!;

    /// <summary>Darkens the screen behind the top popup. It fades out slowly, so that the next popup finds it still there.</summary>
    Group _shade = null!;
    float _darkness;

    /// <summary>Lies behind a tooltip and catches all other touches.</summary>
    Node _tooltipDimmerObject = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        HideMargins();
    }

    void HideMargins()
    {
        _btnMargin.Node.Active = false;
        _tooltipDimmerObject.Active = false;
        Shade(0);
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
        Shade(modal >= 0 ? DarknessBehind(popups[modal].Popup) : 0);
        _tooltipDimmerObject.Active = isTooltip;

        var position = modal < 0 ? 1 : 0;
        for (var i = 0; i < popups.Count; i++)
        {
            if (popups[i].Popup is not { } popup) continue;
            if (i == modal)
            {
                _btnMargin.Interactable = popup.HearsMargin;
                Raise(_shade.Node, position);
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

    static float DarknessBehind(APopup? popup) => popup is { ShowMarginBackground: true } ? popup.Darkness : 0;

    void Shade(float darkness)
    {
        if (darkness == _darkness) return;
        _darkness = darkness;
        World.Tweens.Kill(_shade);
        _shade.FadeTo(darkness, ShadeDuration).RealTime().Id(_shade);
    }

    /// <summary>Closes the top popup, whatever its kind. Does nothing if the same click has closed a bubble,
    /// or while a lesson shows something.</summary>
    public void OnBtnMargin()
    {
        if (_closedByPress.Count > 0 || BehaviorTreeManager.I is { IsShowing: true }) return;
        if (GetCurrPopupData()?.Popup is { CanCloseByMargin: true } popup) popup.OnBtnClose();
    }

    /// <summary>Called by a close button that all popups share.</summary>
    public void OnBtnClose() => GetCurrPopupData()?.Popup?.OnBtnClose();
}
