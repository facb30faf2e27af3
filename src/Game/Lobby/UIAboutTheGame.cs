namespace Fernwick;

/// <summary>Shows the player's ID for the support, the rules, and the way to delete everything.</summary>
public sealed class UIAboutTheGame : APopup
{
    /// <summary>The ID is shown in groups, so that it is easy to read out. `Letters`: letters in a group. `Groups`: groups in a line.</summary>
    const int Letters = 4, Groups = 8;

    Text _accountIDText = null!, _buildVersionText = null!;
    string _accountID = "";

    public override PopupID PopupID => PopupID.AboutTheGame;

    protected override void OnUISetInfo()
    {
        _accountID = Cipher.Encrypt(Global.Player?.UserUID ?? "");
        _accountIDText.Value = string.Join('\n', _accountID.Chunk(Letters).Select(static group => new string(group)).Chunk(Groups)
            .Select(static line => string.Join(' ', line)));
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
