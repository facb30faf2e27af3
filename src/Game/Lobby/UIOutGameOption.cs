namespace Fernwick;

/// Sounds, music, how levels are played, and the ways to help, to a new start and out of the game.
public sealed class UIOutGameOption : APopup
{
    Text _versionText = null!;
    UIToggle _impatientInputToggle = null!, _useDifficultyToggle = null!, _notifyToggle = null!;

    /// What keeps the record safe elsewhere, below the rest of the panel.
    Node _accounts = null!;
    UIPanel _panel = null!;

    /// Not every desktop shows reminders; without their switch the rest moves up.
    Node _reminders = null!, _rest = null!;

    public override PopupID PopupID => PopupID.OutGameOption;

    protected override void OnUIInit()
    {
        _impatientInputToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.impatientInput = isOn);
        _useDifficultyToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.useDifficulty = isOn);
        _notifyToggle.OnBtnClicked += static isOn => Global.ChangeUserInfo(user => user.isOnNotify = isOn);
        if (!DesktopNotification.IsOffered) LeaveRemindersOut();
    }

    protected override void OnUISetInfo()
    {
        _versionText.Value = StringDataManager.I.GetString("common.ui.build_version", Common.ApplicationVersion);
        _impatientInputToggle.Select(Global.UserInfo?.impatientInput ?? true);
        _useDifficultyToggle.Select(Global.UserInfo?.useDifficulty ?? true);
        _notifyToggle.Select(Global.UserInfo?.isOnNotify ?? true);
        ShowAccounts();
    }

    void LeaveRemindersOut()
    {
        _reminders.Active = false;
        _rest.Rect!.AnchoredPosition += new Vector2(0, _reminders.Rect!.SizeDelta.Y);
    }

    void ShowAccounts()
    {
        var buttons = _accounts.FindAll<UIAccountButton>();
        foreach (var button in buttons) button.Node.Active = button.IsOffered;
        _accounts.Active = buttons.Exists(static button => button.IsOffered);
        _panel.Stretch(-LengthOfHidden(_reminders) - LengthOfHidden(_accounts));
    }

    static float LengthOfHidden(Node part) => part.Active ? 0 : part.Rect!.SizeDelta.Y;

    /// Who can't send a letter from here reads where to.
    void OnBtnContactSupport()
    {
        if (!SupportMail.Write(World))
            PopupManager.I.ShowMsgBox(StringDataManager.I.GetString("setting.support_address", ConstDataManager.I.Data.supportEmail));
    }

    void OnBtnAboutTheGame() => PopupManager.I.Push(PopupID.AboutTheGame);
    void OnBtnRestartApp() => Global.I.RestartApplication();

    void OnBtnQuit() => PopupManager.I.Replace(PopupID.OutGameQuitConfirm);
}
