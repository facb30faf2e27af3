namespace Fernwick;

/// Short ways to say something.
public static class UIManagerExtension
{
    public static void ShowMsgConfirm(this PopupManager popups, string contents, Action<bool> onConfirmAction, bool isLoss = false) =>
        popups.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param { Contents = contents, OnConfirmAction = onConfirmAction, IsLoss = isLoss },
            hidePrev: false);

    public static void ShowMsgBox(this PopupManager popups, string contents, Action? onCloseAction = null) =>
        popups.Push(PopupID.MsgBox, new UIMsgBox.Param { Contents = contents, OnCloseAction = onCloseAction }, hidePrev: false);
}
