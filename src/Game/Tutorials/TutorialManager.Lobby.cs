namespace Fernwick;

/// The fair and the island teach as soon as the player can touch them, after each arrival there.
public sealed partial class TutorialManager
{
    /// Where the player was asked last.
    string _askedMode = "";

    /// Nothing outside of the fair and the island.
    static string Mode => PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby }
        && LobbyState.I.Mode is not LobbyState.AllStarArena ? LobbyState.I.Mode : "";

    /// The fair has a lesson for the player, now or at the next quiet arrival.
    public static bool HasLessonForFair => Find(static lesson => lesson.conditionType == TutorialConditionType.LobbyInputEnabled
        && lesson.availableStateList.Contains(LobbyState.Main) && IsValid(lesson));

    void CheckLobby()
    {
        var mode = Mode;
        if (mode == _askedMode) return;
        // Whoever has only looked in elsewhere comes back as from anywhere.
        _askedMode = "";
        if (mode != "" && (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0 || IsRunning)) return;
        if (mode == LobbyState.Main && LobbyState.I.HasSaidEnough) return;
        _askedMode = mode;
        if (mode != "") CheckTutorial(TutorialConditionType.LobbyInputEnabled);
    }
}
