namespace Fernwick;

/// Popups grow in, once every button has sprung back. Those whose content changes as a whole shrink out for it, and grow in again.
public sealed partial class PopupManager
{
    public const string BUTTON_TWEEN_DIMMER_ID = "UIManager.ButtonTweenDimmer";

    /// Seconds in which nobody can have meant what has come by itself.
    const float CalmOfSurprise = 0.35f;

    PopupTween _pushTween = null!, _popTween = null!;

    IEnumerator<Wait> ProcessPlayPushTween(APopup popup, float calmSeconds, Action? callback = null)
    {
        var data = popup.PopupData;
        popup.PreProcessForPlayPushTween(_pushTween);
        using (TopDimmer.I?.Hold(BUTTON_TWEEN_DIMMER_ID))
            while (UIButton.tweeningHashSet.Count > 0) yield return Wait.NextFrame;
        UpdateSiblings();
        // Closed meanwhile: its screen may serve another push already.
        if (popup.PopupData == data) popup.PlayTween(_pushTween, callback, calmSeconds);
    }

    /// The first callback changes the popup while nobody sees it.
    public void PlayPushAndPopAnimation(APopup popup, Action? middleCallback, Action? callback = null)
    {
        var data = popup.PopupData;
        popup.PlayTween(_popTween, () =>
        {
            if (data is null || popup.PopupData != data) return;
            middleCallback?.Invoke();
            if (popup.PopupData == data) StartRoutine(ProcessPlayPushTween(popup, popup.CalmSeconds, callback));
        });
    }
}
