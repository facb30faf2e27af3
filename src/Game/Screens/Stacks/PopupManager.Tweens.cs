namespace Fernwick;

/// <summary>Lets popups grow in as soon as no button moves any more. Popups that replace their whole content shrink, and grow again.</summary>
public sealed partial class PopupManager
{
    public const string ButtonTweenDimmerID = "UIManager.ButtonTweenDimmer";

    /// <summary>Seconds after a popup has opened by itself in which no touch can be meant for it.</summary>
    const float CalmOfSurprise = 0.35f;

    PopupTween _pushTween = null!, _popTween = null!;

    IEnumerator<Wait> ProcessPlayPushTween(APopup popup, float calmSeconds, Action? callback = null)
    {
        var data = popup.PopupData;
        popup.PreProcessForPlayPushTween(_pushTween);
        using (TopDimmer.I?.Hold(ButtonTweenDimmerID))
            while (UIButton.tweeningHashSet.Count > 0) yield return Wait.NextFrame;
        UpdateSiblings();
        // The popup may have been closed meanwhile, and its instance may show another entry.
        if (popup.PopupData == data) popup.PlayTween(_pushTween, callback, calmSeconds);
    }

    /// <summary>`middleCallback` changes the popup while it is invisible.</summary>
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
