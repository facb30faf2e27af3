namespace Fernwick;

/// What each thing on the board does, and answers to what players ask.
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

    /// Who can't send a letter from here reads where to.
    void OnBtnWrite()
    {
        if (!SupportMail.Write(World)) PopupManager.I.ShowMsgBox(StringDataManager.I.GetString("setting.support_address", SupportMail.Address));
    }
}
