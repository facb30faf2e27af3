namespace Fernwick;

/// <summary>Begins lessons at the fair and on the island, as soon as the player can touch something there after an arrival.</summary>
public sealed partial class TutorialManager
{
    /// <summary>Mode of the lobby for which lessons were last looked up.</summary>
    string _askedMode = "";

    /// <summary>Current mode of the lobby, such as the fair or the island. Empty on other pages, and in the arena.</summary>
    static string Mode => PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby }
        && LobbyState.I.Mode is not LobbyState.AllStarArena ? LobbyState.I.Mode : "";

    /// <summary>True if the fair has a lesson for the player, now or at a later arrival.</summary>
    public static bool HasLessonForFair => Find(static lesson => lesson.conditionType == TutorialConditionType.LobbyInputEnabled
        && lesson.availableStateList.Contains(LobbyState.Main) && IsValid(lesson));

    void BeginLessonOfFair()
    {
        var mode = Mode;
        if (mode == _askedMode) return;
        // Forget the last mode: when the player returns to it, that counts as a new arrival, even after a short time elsewhere.
        _askedMode = "";
        if (mode != "" && (UIManager.IsDimmerEnabled() || PopupManager.I.GetStackCount() > 0 || IsRunning)) return;
        if (mode == LobbyState.Main && LobbyState.I.HasSaidEnough) return;
        _askedMode = mode;
        if (mode != "") CheckTutorial(TutorialConditionType.LobbyInputEnabled);
    }
}
