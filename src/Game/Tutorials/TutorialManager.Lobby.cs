namespace Fernwick;

/// The fair and the island teach as soon as the player can touch them, after each arrival there.
public sealed partial class TutorialManager
{
    /// Where the player was asked last.
    string _askedMode = "";

    /// Nothing outside of the fair.
    static string Mode
    {
        get
        {
            if (PageManager.I.GetCurrPageData() is not { PageID: PageID.NewLobby }) return "";
            if (CustomStateManager.I.Contains(CustomStateManager.ID.MERGE_MODE)) return CustomStateManager.ID.MERGE_MODE;
            return CustomStateManager.I.Contains(CustomStateManager.ID.MAIN_MODE) ? CustomStateManager.ID.MAIN_MODE : "";
        }
    }

    void CheckLobby()
    {
        var mode = Mode;
        if (mode == _askedMode || mode != "" && (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0 || IsRunning)) return;
        _askedMode = mode;
        if (mode != "") CheckTutorial(TutorialConditionType.LobbyInputEnabled);
    }
}
