namespace Fernwick;

/// Shows the player's ID for the support, the rules, and the way to delete everything.
public sealed class UIAboutTheGame : APopup
{
    /// Number of lines for the ID.
    const int Lines = 3;

    Text _accountIDText = null!, _buildVersionText = null!;
    string _accountID = "";

    public override PopupID PopupID => PopupID.AboutTheGame;

    protected override void OnUISetInfo()
    {
        _accountID = Cipher.Encrypt(Global.Player?.UserUID ?? "");
        // The whole ID, so that it can be read out.
        _accountIDText.Value = string.Join('\n', _accountID.Chunk((_accountID.Length + Lines - 1) / Lines).Select(static line => new string(line)));
        _buildVersionText.Value = StringDataManager.I.GetString("common.ui.build_version", GameBuild.ApplicationVersion);
    }

    void OnBtnTapToCopy()
    {
        World.App.Clipboard = _accountID;
        ToastManager.I.ShowAtTouch(StringDataManager.I.GetString("common.ui.copy_success"));
    }

    void OnBtnTermsOfService() => GamePages.ShowTerms();
    void OnBtnPrivacyPolicy() => GamePages.ShowPrivacy(CloudLink.I.IsAlone);

    void OnBtnDeleteAccount() => PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
    {
        Title = StringDataManager.I.GetString("common.ui.account_deletion.title"),
        Contents = StringDataManager.I.GetString("common.ui.account_deletion.desc.step_1"),
        YesButton = StringDataManager.I.GetString("common.button_continue"), NoButton = StringDataManager.I.GetString("common.button.cancel"),
        IsLoss = true,
        OnConfirmAction = static isSure =>
        {
            if (isSure) PopupManager.I.Push(PopupID.DeleteAccountConfirm);
        },
    });
}
