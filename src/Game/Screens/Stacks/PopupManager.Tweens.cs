namespace Fernwick;

/// Popups grow in, once every button has sprung back.
public sealed partial class PopupManager
{
    public const string BUTTON_TWEEN_DIMMER_ID = "UIManager.ButtonTweenDimmer";

    PopupPushTweener _pushTweener = null!;

    IEnumerator<Wait> ProcessPlayPushTween(bool isShowingMarginBackground, APopup popup)
    {
        var data = popup.PopupData;
        popup.PreProcessForPlayPushTween(_pushTweener);
        Shade(isShowingMarginBackground || data?.PopupType == PopupType.Modal && popup.ShowMarginBackground);
        using (TopDimmer.I?.Hold(BUTTON_TWEEN_DIMMER_ID))
            while (UIButton.tweeningHashSet.Count > 0) yield return Wait.NextFrame;
        UpdateSiblings();
        // Closed meanwhile: its screen may serve another push already.
        if (popup.PopupData == data) popup.PlayPushTween(_pushTweener);
    }
}
