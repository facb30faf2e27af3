namespace Fernwick;

/// <summary>Begins lessons before the first move of a level. Such a lesson ends with the level at the latest.</summary>
public sealed partial class TutorialManager
{
    InGameManager? _level;
    Routine? _levelLesson;

    void ListenToLevel()
    {
        if (_level.Exists()) return;
        _level = World.Get<InGameManager>();
        _level.OnStateChanged += OnLevelStateChanged;
        OnLevelStateChanged(_level.State);
        (Get<LevelCaptions>() ?? Node.Add<LevelCaptions>()).ListenTo(_level);
    }

    void OnLevelStateChanged(InGameState state)
    {
        if (state != InGameState.Play && _levelLesson is { IsRunning: true }) BehaviorTreeManager.I.Stop();
        else if (IsUntouched) CheckInGamePlayStart();
    }

    bool IsUntouched => _level is { State: InGameState.Play, GoalManager.ElapsedMoveCount: 0 };

    public void CheckInGamePlayStart()
    {
        if (!IsEnabled || _level!.StartInfo is { autoPlayMode: true } or { agentMode: true }) return;
        if (FindLevelLesson(_level.StartInfo) is { } lesson) _levelLesson = StartRoutine(ProcessDelayInGameTutorial(lesson, _levelLesson));
    }

    static TutorialData? FindLevelLesson(InGameStartInfo start)
    {
        var isMain = start.levelCategoryID == LevelCategory.Main;
        var lessons = DataManager.I.GetDatas<TutorialData>().Where(IsValid).ToList();
        if (!isMain) return lessons.Find(static lesson => lesson.conditionType == TutorialConditionType.InGamePlayStartNotMainLevelCategory);
        lessons.RemoveAll(static lesson => lesson.conditionType != TutorialConditionType.InGamePlayStart);
        return lessons.Find(BelongsHere) ?? lessons.Find(lesson => lesson.checkPastLevel && WasReached(lesson));

        bool BelongsHere(TutorialData lesson) =>
            lesson.GetFileLevelInfo(DataManager.I) is var (group, level)
                && (level == 0 || (group, level) == (start.fileLevelGroupID, start.fileLevelID));

        bool WasReached(TutorialData lesson) =>
            lesson.GetReleaseLevelInfo(DataManager.I) is var (group, level) && level <= start.releaseLevel
                && (group == 0 || group == start.releaseLevelGroupID);
    }

    /// <summary>Begins the lesson as soon as no popup is open, for example when the player has closed the menu.</summary>
    IEnumerator<Wait> ProcessDelayInGameTutorial(TutorialData lesson, Routine? last)
    {
        if (last is not null) yield return last;
        using var running = Enlist("ProcessDelayInGameTutorial", out var dimmerID);
        do
        {
            while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
            if (!IsUntouched || !IsValid(lesson)) yield break;
            using (TopDimmer.I.Hold(dimmerID))
            {
                yield return Wait.Seconds(_level!.ConstData.inGameTutorialDelay);
                if (PopupManager.I.GetStackCount() > 0) continue;
                if (!Run(lesson, dimmerID)) yield break;
                while (IsBehaviorTreeRunning) yield return Wait.NextFrame;
            }
        }
        while (PopupManager.I.GetStackCount() > 0);
    }
}
