namespace Fernwick;

/// <summary>Shows the rules and the privacy policy: the maker's web pages, or texts of the game while there are none.</summary>
public static class GamePages
{
    public static void ShowTerms() => Show(ConstDataManager.I.Data.termsAddress, "account.terms", "account.terms_text");

    /// <summary>`isAlone`: the game has no server, so nothing leaves this computer.</summary>
    public static void ShowPrivacy(bool isAlone) =>
        Show(ConstDataManager.I.Data.privacyAddress, "account.privacy", isAlone ? "account.privacy_text" : "account.privacy_text_server");

    static void Show(string address, string titleID, string textID)
    {
        if (address != "" && World.Current.App.OpenAddress(address)) return;
        var texts = StringDataManager.I;
        PopupManager.I.Push(PopupID.BigMsgBox, new UIMsgBox.Param
        {
            Title = texts.GetString(titleID), Contents = texts.GetString(textID), OKButton = texts.GetString("common.button_ok"),
        }, hidePrev: false);
    }
}
