namespace Fernwick;

/// The level stands still: sounds, a new start, or the way out.
public sealed class UIInGameOption : APopup
{
    UIToggle _sfx = null!, _bgm = null!;
    float _originTimeScale = 1;

    public override PopupID PopupID => PopupID.InGameOption;

    protected override void OnUIInit()
    {
        _sfx.OnBtnClicked += isOn => AudioManager.SetEnabledSfx(isOn);
        _bgm.OnBtnClicked += isOn => AudioManager.SetBgmEnabled(isOn);
    }

    protected override void OnUISetInfo()
    {
        _sfx.Select(Global.UserInfo?.isOnSfx ?? true);
        _bgm.Select(Global.UserInfo?.isOnBgm ?? true);
    }

    protected override void OnUIEnable()
    {
        _originTimeScale = World.Clock.Scale;
        World.Clock.Scale = 0;
    }

    protected override void OnUIDisable() => World.Clock.Scale = _originTimeScale;

    void OnBtnBackToLobby() => PopupManager.I.Replace(PopupID.InGameQuitConfirm, new UIInGameQuitConfirm.Param(IsRestart: false));
    void OnBtnRetry() => PopupManager.I.Replace(PopupID.InGameQuitConfirm, new UIInGameQuitConfirm.Param(IsRestart: true));
}
