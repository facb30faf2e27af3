namespace Fernwick;

/// Sounds, music, whether taps count while pieces still fall, and the way out of the game.
public sealed class UIOutGameOption : APopup
{
    Text _versionText = null!;
    UIToggle _impatientInputToggle = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit() => _impatientInputToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.impatientInput = isOn);

    protected override void OnUISetInfo()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);
        _impatientInputToggle.Select(Global.UserInfo?.impatientInput ?? true);
    }

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
