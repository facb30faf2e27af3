namespace Fernwick;

/// A developer writes a note.
public sealed class UIInputTextAreaDev : APopup
{
    InputField _messageText = null!;
    bool _confirm;

    public override PopupID PopupID => PopupID.InputTextAreaDev;

    public static void Show(Action<string> onConfirm) => PopupManager.I.Push(PopupID.InputTextAreaDev, onConfirm, hidePrev: false);

    protected override void OnUIPush() => _messageText.Focus();

    void OnBtn()
    {
        _confirm = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        if (_confirm) ((Action<string>)GetParam()!)(_messageText.Value);
    }
}
