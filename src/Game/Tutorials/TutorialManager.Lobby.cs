namespace Fernwick;

/// The fair and the island teach as soon as the player can touch them, after each arrival there.
public sealed partial class TutorialManager
{
    static readonly string[] modes = [CustomStateManager.ID.MAIN_MODE, CustomStateManager.ID.MERGE_MODE];

    /// Where the player was asked last.
    string _askedMode = "";

    void CheckLobby()
    {
        var mode = PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby } ? Array.Find(modes, CustomStateManager.I.Contains) ?? "" : "";
        if (mode == _askedMode || mode != "" && (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0 || IsRunning)) return;
        _askedMode = mode;
        if (mode != "") CheckTutorial(TutorialConditionType.LobbyInputEnabled);
    }
}
