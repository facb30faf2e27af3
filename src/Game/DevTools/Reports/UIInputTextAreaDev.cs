namespace Fernwick;

/// <summary>Popup in which a developer writes a note for a report. Calls `OnClose` if it is closed without a note.</summary>
public sealed class UIInputTextAreaDev : APopup
{
    sealed record Param(Action<string> OnConfirm, Action? OnClose);

    InputField _messageText = null!;
    bool _confirm;

    public override PopupID PopupID => PopupID.InputTextAreaDev;

    public static void Show(Action<string> onConfirm, Action? onClose = null) =>
        PopupManager.I.Push(PopupID.InputTextAreaDev, new Param(onConfirm, onClose), hidePrev: false);

    protected override void OnUIPush() => _messageText.Focus();

    void OnBtn()
    {
        _confirm = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        var param = (Param)GetParam()!;
        if (_confirm) param.OnConfirm(_messageText.Value);
        else param.OnClose?.Invoke();
    }
}
