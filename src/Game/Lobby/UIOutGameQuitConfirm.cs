namespace Fernwick;

/// Really?
public sealed class UIOutGameQuitConfirm : APopup
{
    public override PopupID PopupID => PopupID.OutGameQuitConfirm;
    void OnBtnQuit() => Global.I.Quit();
}
