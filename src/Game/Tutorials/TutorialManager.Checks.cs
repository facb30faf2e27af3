using System.Runtime.CompilerServices;

namespace Fernwick;

/// <summary>Finds the lesson for an occasion, such as an opened popup:
/// first among the lessons of the current level, then among those of earlier levels.</summary>
public sealed partial class TutorialManager
{
    void CheckTutorial(TutorialConditionType conditionType) => CheckTutorial(conditionType, null);

    /// <summary>Begins the lessons for this occasion, unless a lesson is running.
    /// `executeTutorialCount` gets the number of lessons that have begun.</summary>
    public void CheckTutorial(TutorialConditionType conditionType, StrongBox<int>? executeTutorialCount)
    {
        if (!IsEnabled || IsRunning || Player!.IsAbusingState()) return;
        StartRoutine(ProcessCheckTutorial(conditionType, executeTutorialCount ?? new()));
    }

    void OnEnabledPage(PageData page)
    {
        if (page.PageID == PageID.InGame) ListenToLevel();
        if (IsEnabled && !IsRunning) StartRoutine(ProcessCheckScreen("ProcessCheckEnabledPage", TutorialConditionType.Page, $"{page.PageID}"));
    }

    /// <summary>Ignores popups without lessons. Otherwise the check for such a popup would prevent the lesson of the
    /// popup that opens right after it.</summary>
    void OnPushedPopup(PopupData popup)
    {
        var screen = $"{popup.PopupID}";
        if (IsEnabled && !IsRunning && DataManager.I.GetDatas<TutorialData>()
            .Any(lesson => IsAbout(lesson, TutorialConditionType.Popup, screen)))
            StartRoutine(ProcessCheckScreen("ProcessCheckPushedPopup", TutorialConditionType.Popup, screen, popup.Popup));
    }

    // ---- lessons at the fair and on the island

    /// <summary>Runs all lessons for this occasion, one after the other.</summary>
    IEnumerator<Wait> ProcessCheckTutorial(TutorialConditionType conditionType, StrongBox<int> count)
    {
        using var running = Enlist("ProcessCheckTutorial", out var dimmerID);
        // Remember the lessons that have begun: an interrupted one must not begin again at once.
        var begun = new HashSet<int>();
        while (true)
        {
            using (TopDimmer.I.Hold(dimmerID))
            {
                if (!CheckTutorialType(conditionType, dimmerID, begun)) yield break;
                count.Value++;
                while (IsBehaviorTreeRunning) yield return Wait.NextFrame;
            }
            while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
        }
    }

    bool CheckTutorialType(TutorialConditionType conditionType, string dimmerID, HashSet<int> begun) => Find(lesson =>
        lesson.conditionType == conditionType && (lesson.availableStateList.Length == 0 || lesson.availableStateList.Contains(LobbyState.I.Mode))
        && IsValid(lesson) && begun.Add(lesson.ID) && Run(lesson, dimmerID));

    // ---- lessons for an opened page or popup

    static bool IsAbout(TutorialData lesson, TutorialConditionType conditionType, string screen) =>
        lesson.conditionType == conditionType && lesson.conditionValues.Contains(screen);

    /// <summary>Begins the lesson for a page or popup. Waits until the popup has its full size, so that the lesson can highlight its parts.</summary>
    IEnumerator<Wait> ProcessCheckScreen(string name, TutorialConditionType conditionType, string screen, APopup? growing = null)
    {
        using var running = Enlist(name, out var dimmerID);
        while (growing is { IsTweening: true }) yield return Wait.NextFrame;
        if (growing is { PopupData: null }) yield break;
        using var hold = TopDimmer.I.Hold(dimmerID);
        Find(lesson => IsAbout(lesson, conditionType, screen)
            && (lesson.levelCategoryID == 0 || lesson.levelCategoryID == Global.Notes!.lastPlayedLevelCategoryID) && IsValid(lesson)
            && Run(lesson, dimmerID));
        while (IsBehaviorTreeRunning) yield return Wait.NextFrame;
    }

    internal static bool Find(Func<TutorialData, bool> begins)
    {
        if (!IsEnabled) return false;
        var current = (group: Player!.LevelGroupID, level: Player.Level);
        var lessons = DataManager.I.GetDatas<TutorialData>();
        return lessons.Any(lesson => (lesson.level == 0 || LevelOf(lesson) == current) && begins(lesson))
            || lessons.Any(lesson => lesson.checkPastLevel && WasReached(lesson) && begins(lesson));

        bool WasReached(TutorialData lesson) =>
            LevelOf(lesson) is var (group, level) && level <= current.level && (group == 0 || group == current.group);
    }

    /// <summary>Returns the level of a lesson, counted in the same way as the player's level.</summary>
    static (int group, int level) LevelOf(TutorialData lesson) =>
        Player!.UseReleaseLevel ? lesson.GetReleaseLevelInfo(DataManager.I) : lesson.GetFileLevelInfo(DataManager.I);

    /// <summary>Makes `IsRunning` true until the returned value is disposed.</summary>
    Enlisted Enlist(string name, out string dimmerID)
    {
        _runningList.Add(name);
        dimmerID = $"TutorialManager.{name}";
        return new(this, name);
    }

    readonly struct Enlisted(TutorialManager manager, string name) : IDisposable
    {
        public void Dispose() => manager._runningList.Remove(name);
    }
}
