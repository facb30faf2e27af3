namespace Fernwick;

/// Begins lessons at the fair and on the island, as soon as the player can touch something there after an arrival.
public sealed partial class TutorialManager
{
    /// The mode for which lessons were last looked up.
    string _askedMode = "";

    /// Empty outside of the fair and the island.
    static string Mode => PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby }
        && LobbyState.I.Mode is not LobbyState.AllStarArena ? LobbyState.I.Mode : "";

    /// True if the fair has a lesson for the player, now or at the next quiet arrival.
    public static bool HasLessonForFair => Find(static lesson => lesson.conditionType == TutorialConditionType.LobbyInputEnabled
        && lesson.availableStateList.Contains(LobbyState.Main) && IsValid(lesson));

    void CheckLobby()
    {
        var mode = Mode;
        if (mode == _askedMode) return;
        // Coming back counts as an arrival, too, even after a short look elsewhere.
        _askedMode = "";
        if (mode != "" && (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0 || IsRunning)) return;
        if (mode == LobbyState.Main && LobbyState.I.HasSaidEnough) return;
        _askedMode = mode;
        if (mode != "") CheckTutorial(TutorialConditionType.LobbyInputEnabled);
    }
}
