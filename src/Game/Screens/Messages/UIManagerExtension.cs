namespace Fernwick;

/// <summary>Short ways to open the usual messages.</summary>
public static class UIManagerExtension
{
    public static void ShowMsgConfirm(this PopupManager popups, string contents, Action<bool> onConfirmAction, bool isLoss = false) =>
        popups.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param { Contents = contents, OnConfirmAction = onConfirmAction, IsLoss = isLoss },
            hidePrev: false);

    /// <summary>Asks a question, and calls `onYes` if the player agrees. `coins`: the price, shown on the button.</summary>
    public static void WhenSure(this APopup popup, string titleID, string questionID, Action onYes, bool isLoss = false, int coins = 0) =>
        PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = StringDataManager.I.GetString(titleID), Contents = StringDataManager.I.GetString(questionID), IsLoss = isLoss,
            YesButton = coins == 0 ? "" : StringDataManager.I.GetString("common.for_coins", coins),
            OnConfirmAction = isYes =>
            {
                if (isYes) popup.IfHere(onYes)();
            },
        }, hidePrev: false);

    /// <summary>Returns a callback that calls `deed`, unless the popup has closed meanwhile, for example because a new day has begun.</summary>
    public static Action IfHere(this APopup popup, Action deed) => () =>
    {
        if (popup.PopupData is not null) deed();
    };

    public static void ShowMsgBox(this PopupManager popups, string contents, Action? onCloseAction = null) =>
        popups.Push(PopupID.MsgBox, new UIMsgBox.Param { Contents = contents, OnCloseAction = onCloseAction }, hidePrev: false);
}
