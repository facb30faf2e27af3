namespace Fernwick;

/// <summary>Explains each thing on the board and answers questions, on pages with tabs.</summary>
public sealed class UIHelp : APopup
{
    Node _write = null!;
    UITabPageController _pages = null!;

    public override PopupID PopupID => PopupID.Help;

    protected override void OnUISetInfo()
    {
        _write.Active = SupportMail.Address != "";
        foreach (var page in _pages.Pages) page.Require<ScrollView>().NormalizedPosition = new(0, 1);
        _pages.Select(0);
    }

    /// <summary>Opens an e-mail to the support, or shows the address if this computer has no program for e-mails.</summary>
    void OnBtnWrite()
    {
        if (!SupportMail.Write(World)) PopupManager.I.ShowMsgBox(StringDataManager.I.GetString("setting.support_address", SupportMail.Address));
    }
}
