namespace Fernwick;

/// Sounds, music, and the way out of the game.
public sealed class UIOutGameOption : APopup
{
    UIToggle _sfx = null!, _bgm = null!;
    Text _versionText = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit()
    {
        _sfx.OnBtnClicked += AudioManager.SetEnabledSfx;
        _bgm.OnBtnClicked += AudioManager.SetBgmEnabled;
    }

    protected override void OnUISetInfo()
    {
        _sfx.Select(Global.UserInfo?.isOnSfx ?? true);
        _bgm.Select(Global.UserInfo?.isOnBgm ?? true);
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);
    }

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}

/// Really?
public sealed class UIOutGameQuitConfirm : APopup
{
    public override PopupID PopupID => PopupID.OutGameQuitConfirm;
    void OnBtnQuit() => Global.I.Quit();
}
