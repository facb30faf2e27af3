namespace Fernwick;

/// Sounds, music, how levels are played, and the ways to help, to a new start and out of the game.
public sealed class UIOutGameOption : APopup
{
    Text _versionText = null!;
    UIToggle _impatientInputToggle = null!, _useDifficultyToggle = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit()
    {
        _impatientInputToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.impatientInput = isOn);
        _useDifficultyToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.useDifficulty = isOn);
    }

    protected override void OnUISetInfo()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);
        _impatientInputToggle.Select(Global.UserInfo?.impatientInput ?? true);
        _useDifficultyToggle.Select(Global.UserInfo?.useDifficulty ?? true);
    }

    /// Who can't send a letter from here reads where to.
    void OnBtnContactSupport()
    {
        if (!SupportMail.Write(World)) PopupManager.I.ShowMsgBox(StringDataManager.I.GetString("setting.support_address", ConstDataManager.I.Data.supportEmail));
    }

    void OnBtnRestartApp() => Global.I.RestartApplication();

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
