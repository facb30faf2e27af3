using System.Runtime.CompilerServices;

namespace Fernwick;

/// Which lesson belongs to a moment: first those of exactly this level, then those of levels that were passed.
public sealed partial class TutorialManager
{
    void CheckTutorial(TutorialConditionType conditionType) => CheckTutorial(conditionType, null);

    /// The fair and the island ask at fixed moments. Whoever asks during a lesson gets no other one. The count tells how many have begun.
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

    /// One without lessons of its own doesn't keep those away of the next, which may open in front of it at once.
    void OnPushedPopup(PopupData popup)
    {
        var screen = $"{popup.PopupID}";
        if (IsEnabled && !IsRunning && DataManager.I.GetDatas<TutorialData>(DataManager.Key.TutorialData)
            .Any(lesson => IsAbout(lesson, TutorialConditionType.Popup, screen)))
            StartRoutine(ProcessCheckScreen("ProcessCheckPushedPopup", TutorialConditionType.Popup, screen, popup.Popup));
    }

    // ---- in the fair

    /// One after another, until none is left.
    IEnumerator<Wait> ProcessCheckTutorial(TutorialConditionType conditionType, StrongBox<int> count)
    {
        using var running = Enlist("ProcessCheckTutorial", out var dimmerID);
        // What was left in the middle must not come again at once.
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

    // ---- when a screen opens

    static bool IsAbout(TutorialData lesson, TutorialConditionType conditionType, string screen) =>
        lesson.conditionType == conditionType && lesson.conditionValues.Contains(screen);

    /// A popup has to stand there before a part of it can be lit.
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
        var lessons = DataManager.I.GetDatas<TutorialData>(DataManager.Key.TutorialData);
        return lessons.Any(lesson => (lesson.level == 0 || LevelOf(lesson) == current) && begins(lesson))
            || lessons.Any(lesson => lesson.checkPastLevel && WasReached(lesson) && begins(lesson));

        bool WasReached(TutorialData lesson) =>
            LevelOf(lesson) is var (group, level) && level <= current.level && (group == 0 || group == current.group);
    }

    /// Counted as the player counts levels.
    static (int group, int level) LevelOf(TutorialData lesson) =>
        Player!.UseReleaseLevel ? lesson.GetReleaseLevelInfo(DataManager.I) : lesson.GetFileLevelInfo(DataManager.I);

    /// Others see that a lesson may come until the answer is disposed.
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
