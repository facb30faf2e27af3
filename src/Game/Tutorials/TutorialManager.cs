namespace Fernwick;

/// Begins the lessons when their moment has come, one at a time, and notes those that are over.
public sealed partial class TutorialManager : SingletonComponent<TutorialManager>
{
    const int LOBBYTUTORIAL_PLAYCOUNT_MAX = 5;

    readonly List<string> _runningList = [];

    /// The lesson that runs.
    TutorialData? _tutorialData;

    /// 0 while nothing is taught.
    public int CurrentID => _tutorialData?.ID ?? 0;

    /// What keeps the player's hands off between the parts of a lesson.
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

    // ---- a lesson from its beginning to its end

    /// False when it can't begin now.
    bool Run(TutorialData lesson, string topDimmerID)
    {
        if (IsBehaviorTreeRunning) return false;
        if (PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby })
        {
            var visit = Global.TemporaryInfoManager;
            if (lesson.checkPastLevel && visit.lobbyTutorialPlayCount >= LOBBYTUTORIAL_PLAYCOUNT_MAX) return false;
            visit.lobbyTutorialPlayCount++;
        }
        if (!World.Resources.Exists(lesson.behaviorTreePath))
        {
            Log.Error("Tutorial", $"Load failed. path : {lesson.behaviorTreePath}");
            return false;
        }
        Log.Info("Tutorial", $"Tutorial ID : {lesson.ID}");
        CloudLink.I?.LogTutorialBegin(NameForLog(lesson));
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

    /// One tree serves many rows. A lesson that ends with an error would do so at every visit.
    void OnLoadedTutorialData(BehaviorTree tree)
    {
        tree.Broke += () => SaveCurrTutorial(null);
        if (_tutorialData is not { commonType: TutorialCommonType.SimpleButtonTextBox_MultiElement } lesson) return;
        tree.SetVariable("HighlightElementIDList", new List<int>(lesson.highlightElementIDList));
        tree.SetVariable("ButtonTextBoxContentsID", lesson.buttonTextBoxContentsID);
        tree.SetVariable("ButtonTextBoxOffset", lesson.GetButtonTextBoxOffset());
    }

    /// A lesson may go on with another one, which runs for whoever waits for the first.
    void OnEnd()
    {
        var ended = _tutorialData!;
        _tutorialData = null;
        CloudLink.I?.LogTutorialComplete(NameForLog(ended));
        if (Player?.IsEndedTutorialID(ended.ID) is not true || DataManager.I.GetTutorialData(ended.afterTutorialID) is not { } next) return;
        if (IsAtItsPlace(next) && World.Resources.Exists(next.behaviorTreePath)) Begin(next, _topDimmerID);
    }

    /// What tells of a popup comes when that opens, unless the player is there already.
    static bool IsAtItsPlace(TutorialData lesson) => lesson.conditionType != TutorialConditionType.Popup
        || Screens.Top is PopupData popup && lesson.conditionValues.Contains($"{popup.PopupID}");

    IEnumerator<Wait> ProcessInputDelay()
    {
        using var hold = TopDimmer.I.Hold("TutorialManager.ProcessInputDelay");
        for (var i = 0; i < 5; i++) yield return Wait.NextFrame;
        // Nobody's first tap is lost where the lesson goes on with any move.
        if (!_level.Exists()) yield break;
        if (World.FindTag(TutorialTags.FINGER) is { } finger) _level.InputController.KeepOneTap(finger.WorldPosition);
        else _level.InputController.IgnoreTouch();
    }

    /// Before that, nobody can have read a word: what is pressed is meant for what was there before.
    internal const float SecondsToSee = 0.8f;

    /// Lessons that somebody in haste has ended before.
    readonly HashSet<int> _putOff = [];

    /// Lessons past which the player has gone on before.
    readonly HashSet<int> _passedBy = [];

    internal bool IsFirstTimePassedBy() => _passedBy.Add(CurrentID);

    /// Since when the player has had the lesson before him, and can answer it.
    double _shownAt;

    /// How the player may leave the step that is shown, by taps aside as by the back key.
    internal LessonWayOut WayOut { get; set; } = LessonWayOut.ForGood;

    /// The back key leaves a lesson. Pressed in haste it only puts it off, once.
    void PutOff()
    {
        if (WayOut == LessonWayOut.ForGood && IsTooHasty()) BehaviorTreeManager.I.Stop();
        else Leave();
    }

    internal bool CanBeRead => World.Clock.Now - _shownAt >= SecondsToSee;

    /// Whether a lesson ends before anybody can have read it, for the first time. Then it comes again.
    internal bool IsTooHasty() => !CanBeRead && _putOff.Add(CurrentID);

    /// Who knows all that already goes on without the lesson.
    internal void Leave()
    {
        if (WayOut == LessonWayOut.None) SkipOnTapsAside.Hop(World);
        else if (WayOut == LessonWayOut.UntilNextVisit) BehaviorTreeManager.I.Stop();
        else if (_tutorialData is not null) SaveCurrTutorial(BehaviorTreeManager.I.Stop);
    }

    protected override void OnUpdate()
    {
        CheckLobby();
        // One that waits for its moment explains nothing.
        GameTimeManager.IsExplaining = IsRunning && BehaviorTreeManager.I.IsShowing;
        if (!BehaviorTreeManager.I.IsShowing || TopDimmer.I.IsEnabled())
        {
            _shownAt = World.Clock.Now;
            return;
        }
        foreach (var press in World.Input.Keys) if (press is { Key: Key.Escape, IsRepeat: false }) PutOff();
    }

    // ---- its note in the record

    /// Notes that the lesson is over. Who declines to try it once more after an error goes on without.
    public void SaveCurrTutorial(Action? onSaved, Action? onDeclined = null)
    {
        if (_tutorialData is not { } lesson)
        {
            Log.Error("Tutorial", "No tutorial is running.");
            onSaved?.Invoke();
            return;
        }
        ProtocolManager.I.Ask<Protocol_SaveTutorial.ResponseParam>(ProtocolID.SaveTutorial,
            new Protocol_SaveTutorial.RequestParam { tutorialID = lesson.ID },
            _ => onSaved?.Invoke(),
            _ => AskToTryAgain(() =>
            {
                if (_tutorialData is not null) SaveCurrTutorial(onSaved, onDeclined);
                else onDeclined?.Invoke();
            }, onDeclined));
    }

    /// The player is asked when something that a lesson needs can't be kept.
    internal static void AskToTryAgain(Action again, Action? onDeclined) =>
        PopupManager.I.ShowMsgConfirm(StringDataManager.I.GetString("common.ui_send_failed"), isYes =>
        {
            if (isYes) again();
            else onDeclined?.Invoke();
        });
}

/// What it means to leave a step: never again, not before the next visit, or not at all.
enum LessonWayOut { ForGood, UntilNextVisit, None }
