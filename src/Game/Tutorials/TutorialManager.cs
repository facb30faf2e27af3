namespace Fernwick;

/// <summary>Begins lessons at their occasion, one at a time, and saves which lessons are over.</summary>
public sealed partial class TutorialManager : SingletonComponent<TutorialManager>
{
    const int LobbyTutorialPlayCountMax = 5;

    readonly List<string> _runningList = [];

    /// <summary>The running lesson, or null.</summary>
    TutorialData? _tutorialData;

    /// <summary>ID of the running lesson, or 0.</summary>
    public int CurrentID => _tutorialData?.ID ?? 0;

    /// <summary>ID of the dimmer that blocks touches between the parts of a lesson.</summary>
    string _topDimmerID = "";

    static PlayerView? Player => Global.Player;

    public void Init()
    {
        PopupManager.I.OnPushedPopup += OnPushedPopup;
        PageManager.I.OnEnabledPage += OnEnabledPage;
        Global.MergePlay.OnLessonMoment = CheckTutorial;
    }

    public static bool IsEnabled => Player is { } player && !player.IsOverAllLevel() && Global.Notes is { isOnTutorial: true };

    public static bool IsValid(TutorialData lesson) =>
        IsEnabled && !Player!.IsEndedTutorialID(lesson.ID) && (lesson.prerequisiteID == 0 || Player.IsEndedTutorialID(lesson.prerequisiteID));

    public bool IsRunning => _runningList.Count > 0 || IsBehaviorTreeRunning;
    public static bool IsBehaviorTreeRunning => BehaviorTreeManager.I is { IsRunning: true };

    // ---- running a lesson

    /// <summary>Begins the lesson. Returns false if that isn't possible now.</summary>
    bool Run(TutorialData lesson, string topDimmerID)
    {
        if (IsBehaviorTreeRunning) return false;
        if (PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby })
        {
            var visit = Global.TemporaryInfoManager;
            if (lesson.checkPastLevel && visit.lobbyTutorialPlayCount >= LobbyTutorialPlayCountMax) return false;
            visit.lobbyTutorialPlayCount++;
        }
        if (!World.Resources.Exists(lesson.behaviorTreePath))
        {
            Log.Error("Tutorial", $"Load failed. path : {lesson.behaviorTreePath}");
            return false;
        }
        Log.Info("Tutorial", $"Tutorial ID : {lesson.ID}");
        Analytics.I?.LogTutorialBegin(NameForLog(lesson));
        Begin(lesson, topDimmerID);
        return true;
    }

    void Begin(TutorialData lesson, string topDimmerID)
    {
        (_tutorialData, _topDimmerID) = (lesson, topDimmerID);
        StartRoutine(ProcessInputDelay());
        BehaviorTreeManager.I.Run(lesson.behaviorTreePath, topDimmerID, OnLoadedTutorialData, OnEnd);
    }

    static string NameForLog(TutorialData lesson) => $"Tutorial_{lesson.GetReleaseLevelInfo(DataManager.I).level}";

    /// <summary>Sets the variables of a tree that serves many lessons.
    /// Also saves a lesson as over if it ends with an error, because the same error would come at every visit.</summary>
    void OnLoadedTutorialData(BehaviorTree tree)
    {
        tree.Broke += () => SaveCurrTutorial(null);
        if (_tutorialData is not { commonType: TutorialCommonType.SimpleButtonTextBox_MultiElement } lesson) return;
        tree.SetVariable("HighlightElementIDList", new List<int>(lesson.highlightElementIDList));
        tree.SetVariable("ButtonTextBoxContentsID", lesson.buttonTextBoxContentsID);
        tree.SetVariable("ButtonTextBoxOffset", lesson.GetButtonTextBoxOffset());
    }

    /// <summary>Called when a lesson has ended. Begins the lesson that should follow it, if there is one.
    /// Callers that wait for the first lesson also wait for the second one.</summary>
    void OnEnd()
    {
        var ended = _tutorialData!;
        _tutorialData = null;
        Analytics.I?.LogTutorialComplete(NameForLog(ended));
        if (Player?.IsEndedTutorialID(ended.ID) is not true || DataManager.I.GetTutorialData(ended.afterTutorialID) is not { } next) return;
        if (IsAtItsPlace(next) && World.Resources.Exists(next.behaviorTreePath)) Begin(next, _topDimmerID);
    }

    /// <summary>True if the lesson can begin here. False if the popup that the lesson is about isn't open:
    /// then the lesson comes when that popup opens.</summary>
    static bool IsAtItsPlace(TutorialData lesson) => lesson.conditionType != TutorialConditionType.Popup
        || Screens.Top is PopupData popup && lesson.conditionValues.Contains($"{popup.PopupID}");

    IEnumerator<Wait> ProcessInputDelay()
    {
        using var hold = TopDimmer.I.Hold("TutorialManager.ProcessInputDelay");
        for (var i = 0; i < 5; i++) yield return Wait.NextFrame;
        // Keep a tap from just before the lesson if the lesson points at something. Otherwise ignore the tap.
        if (!_level.Exists()) yield break;
        if (World.FindTag(TutorialTags.Finger) is { } finger) _level.InputController.KeepOneTap(finger.WorldPosition);
        else _level.InputController.IgnoreTouch();
    }

    /// <summary>Seconds that a lesson must be visible before the player can have read it.
    /// Earlier touches were meant for the screen without the lesson.</summary>
    internal const float SecondsToSee = 0.8f;

    /// <summary>IDs of lessons that come again because they ended before the player could read them.
    /// This happens only once for each lesson.</summary>
    readonly HashSet<int> _putOff = [];

    /// <summary>Time at which the lesson became visible and touches were allowed.</summary>
    double _shownAt;

    /// <summary>True if a lesson that is skipped by the back key doesn't come again at the next visit.</summary>
    internal bool EndsForGood { get; set; } = true;

    /// <summary>Called for the back key. Opens the menu of a level, which ends the lesson until the menu is closed. Elsewhere, skips the lesson. If
    /// the player can't have read it yet, the lesson comes again, but only once.</summary>
    void GoBack()
    {
        if (Screens.Top is PageData { PageID: PageID.InGame, Page: { } level }) level.__OnUIBtnEscape();
        else if (!EndsForGood || NoteIfTooHasty()) BehaviorTreeManager.I.Stop();
        else Leave();
    }

    internal bool CanBeRead => World.Clock.Now - _shownAt >= SecondsToSee;

    /// <summary>Returns true if the current lesson ends before the player can have read it, and notes that. Such a lesson comes again, but only once:
    /// the second time, the result is false.</summary>
    internal bool NoteIfTooHasty() => !CanBeRead && _putOff.Add(CurrentID);

    /// <summary>Skips the lesson for good.</summary>
    internal void Leave()
    {
        if (_tutorialData is not null) SaveCurrTutorial(BehaviorTreeManager.I.Stop);
    }

    protected override void OnUpdate()
    {
        BeginLessonOfFair();
        // Only a visible lesson explains something. One that still waits for its moment doesn't.
        GameTimeManager.IsExplaining = IsRunning && BehaviorTreeManager.I.IsShowing;
        if (!BehaviorTreeManager.I.IsShowing || TopDimmer.I.IsEnabled())
        {
            _shownAt = World.Clock.Now;
            return;
        }
        foreach (var press in World.Input.Keys) if (press is { Key: Key.Escape, IsRepeat: false }) GoBack();
    }

    // ---- saving

    /// <summary>Saves that the lesson is over. After an error the player can try again; `onDeclined` is called if they don't want to.</summary>
    public void SaveCurrTutorial(Action? onSaved, Action? onDeclined = null)
    {
        if (_tutorialData is not { } lesson)
        {
            Log.Error("Tutorial", "No tutorial is running.");
            onSaved?.Invoke();
            return;
        }
        if (Player?.IsEndedTutorialID(lesson.ID) is true) onSaved?.Invoke();
        else ProtocolManager.I.Ask<Protocol_SaveTutorial.ResponseParam>(ProtocolID.SaveTutorial,
            new Protocol_SaveTutorial.RequestParam { tutorialID = lesson.ID },
            _ => onSaved?.Invoke(),
            _ => AskToTryAgain(() =>
            {
                if (_tutorialData is not null) SaveCurrTutorial(onSaved, onDeclined);
                else onDeclined?.Invoke();
            }, onDeclined));
    }

    /// <summary>Asks the player whether to try again, after a request of a lesson has failed.</summary>
    internal static void AskToTryAgain(Action again, Action? onDeclined) =>
        PopupManager.I.ShowMsgConfirm(StringDataManager.I.GetString("common.ui_send_failed"), isYes =>
        {
            if (isYes) again();
            else onDeclined?.Invoke();
        });
}
