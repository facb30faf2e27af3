namespace Fernwick;

/// Explains each thing on the board, and answers what players ask.
public sealed class UIHelp : APopup
{
    Node _write = null!;
    ScrollView _list = null!;

    public override PopupID PopupID => PopupID.Help;

    protected override void OnUISetInfo()
    {
        _write.Active = SupportMail.Address != "";
        _list.NormalizedPosition = new(0, 1);
    }

    /// Shows the address if this computer has no program for e-mails.
    void OnBtnWrite()
    {
        if (!SupportMail.Write(World)) PopupManager.I.ShowMsgBox(StringDataManager.I.GetString("setting.support_address", SupportMail.Address));
    }
}
