namespace Fernwick;

/// What a level teaches before its first move. Once the level stops, so does its lesson.
public sealed partial class TutorialManager
{
    InGameManager? _level;
    Routine? _levelLesson;

    void ListenToLevel()
    {
        if (_level.Exists()) return;
        _level = World.Get<InGameManager>();
        _level.OnStateChanged += OnLevelStateChanged;
        _level.Course.HostHelped += () =>
            ShowCaption(StringDataManager.I.GetString("level.moves_from_host", StringDataManager.I.GetString(DailyHello.HourTextID)));
        _level.Logic.PowerUps.OnPowerUpGenerated += OnPowerUpMade;
        _level.Logic.PowerUps.OnResultPowerUpLaunched += OnPowerUpLaunched;
        _level.Logic.OnEndedStrictPlaying += CheerForBang;
        _level.Logic.OnEndedStrictPlaying += TellOfPair;
        OnLevelStateChanged(_level.State);
    }

    void OnLevelStateChanged(InGameState state)
    {
        if (state == InGameState.Play) NotePieces();
        if (state == InGameState.Play && IsUntouched)
        {
            CheckInGamePlayStart();
            if (FindStrongNews() != "") StartRoutine(ProcessTellOfStrong());
        }
        else if (state != InGameState.Play && _levelLesson is { IsRunning: true }) BehaviorTreeManager.I.Stop();
    }

    static readonly Dictionary<PowerUpType, string> captions = new()
    {
        [PowerUpType.Line] = "tutorial.cracker_made",
        [PowerUpType.Area] = "tutorial.star_bomb_made",
    };

    TweeningToastMessage? _caption;

    /// What is won teaches nothing any more, also while its last pieces still fall.
    bool IsToBeWon => _level is { State: InGameState.Play, GoalManager: var goals } && goals.GetRemainGoalTotal() > 0;

    /// The host teaches or says something.
    bool IsSpeaking => IsRunning || _caption.Exists();

    /// Large groups come by luck, too. Who makes a power-up before a lesson has told of it reads once, in passing, what it does.
    void OnPowerUpMade(ABE_PowerUp made)
    {
        var notes = Global.Notes!;
        if (!IsEnabled || !IsToBeWon) return;
        TakeCaptionAway();
        var powerUp = made.PowerUpType;
        if (notes.madePowerUps.Contains(powerUp)) return;
        if (made is BE_PowerUp_Color wheel)
        {
            StartRoutine(ProcessTellOfWheel(wheel));
            return;
        }
        if (IsRunning) return;
        Global.ChangeNotes(changed => changed.madePowerUps.Add(powerUp));
        if (!notes.litPowerUps.Contains(powerUp)) ShowCaption(StringDataManager.I.GetString(captions[powerUp]));
    }

    /// No lesson tells of it, and one about something else may just come to its end. Who has lit one during a lesson has read nothing of it either.
    IEnumerator<Wait> ProcessTellOfWheel(BE_PowerUp_Color wheel)
    {
        for (var moves = _level!.GoalManager.ElapsedMoveCount; IsRunning;)
        {
            yield return Wait.NextFrame;
            if (!IsToBeWon || _level.GoalManager.ElapsedMoveCount != moves) yield break;
        }
        if (!_level.Board.CellsInView.Exists(cell => cell.BaseElement == wheel)) yield break;
        Global.ChangeNotes(static notes => notes.madePowerUps.Add(PowerUpType.Color));
        ShowCaption(StringDataManager.I.GetString($"tutorial.candy_wheel_made.{wheel.PieceColorType}".ToLowerInvariant()));
    }

    /// Two that touch glow, and who has missed the lesson about that reads once why.
    void TellOfPair()
    {
        if (IsPairNews) StartRoutine(ProcessTellOfPair());
    }

    IEnumerator<Wait> ProcessTellOfPair()
    {
        while (_caption.Exists()) yield return Wait.NextFrame;
        if (!IsPairNews) yield break;
        Global.ChangeNotes(static notes => notes.hasReadOfPair = true);
        ShowCaption(StringDataManager.I.GetString("tutorial.side_by_side"));
    }

    bool IsPairNews => IsEnabled && !IsRunning && IsToBeWon && !HasJoinedPowerUps && !Global.Notes!.hasReadOfPair
        && _level is { State: InGameState.Play, Logic: { IsStrictPlaying: false, PowerUps: var powerUps } }
        && _level.Board.CellsInView.Exists(cell => powerUps.IsPowerUpInView(cell.Coord) && powerUps.IsBesidePowerUp(cell.Coord));

    internal static bool HasJoinedPowerUps => Global.Notes!.litPowerUps.Exists(static lit => lit > PowerUpType.Combination);

    /// Some blockers of a kind that is known take more hits than those of its lesson. Who meets one reads once, in passing, what it is known by.
    IEnumerator<Wait> ProcessTellOfStrong()
    {
        const float Pause = 0.5f;
        do yield return Wait.Seconds(Pause);
        while (IsSpeaking || PopupManager.I.GetStackCount() > 0 || World.Root.Find<UIMissionBubble>(false) is not null);
        if (FindStrongNews() is not { Length: > 0 } news) yield break;
        Global.ChangeNotes(notes => notes.strongBlockers.Add(news));
        ShowCaption(StringDataManager.I.GetString(news));
    }

    /// The words about the first of them that is news.
    string FindStrongNews() => !IsEnabled || _level is not { State: InGameState.Play, StartInfo: { autoPlayMode: false, agentMode: false } } ? ""
        : _level.Board.CellsInView.SelectMany(static cell => new AElement?[] { cell.BaseElement, cell.CoverElement })
            .Where(static element => element?.GetStage() > 1)
            .Select(static element => DataManager.I.GetElementGoalData(element!.ID)?.strongID ?? "")
            .FirstOrDefault(static words => words != "" && !Global.Notes!.strongBlockers.Contains(words), "");

    // What lay on the board when it came to rest last, and after how many moves.
    HashSet<uint> _pieces = [];
    int _moves;
    bool _hasCheered;

    /// Sentences for a great bang. None comes back before all have been said.
    internal const int Cheers = 16;

    void NotePieces()
    {
        _pieces = [.. _level!.Board.CellsInView.Select(static cell => cell.BaseElement).OfType<BE_Piece>().Select(static piece => piece.UID)];
        _moves = _level.GoalManager.ElapsedMoveCount;
        _hasCheered &= _moves > 0;
    }

    /// A single tap has cleared more than half of the board. That wants a word, once a level.
    void CheerForBang()
    {
        var (pieces, moves) = (_pieces, _moves);
        NotePieces();
        if (_hasCheered || _moves != moves + 1 || pieces.Count(_pieces.Contains) * 2 >= pieces.Count) return;
        if (IsSpeaking || PopupManager.I.GetStackCount() > 0 || _level is not { State: InGameState.Play, GoalManager: var goals }
            || !goals.HasGoal() || !goals.HasMoveCount()) return;
        _hasCheered = true;
        ShowCaption(StringDataManager.I.GetString($"level.big_bang.{Global.Notes!.cheersForBangs % Cheers}"));
        Global.ChangeNotes(static notes => notes.cheersForBangs++);
    }

    /// Right above the board: it hides no cell.
    void ShowCaption(string text)
    {
        var (toasts, board) = (ToastManager.I.Node, _level!.Board);
        var top = _level.CameraManager.Camera_Board.ToScreen(board.GetWorldPos(board.MaxCoordInView) + new Vector2(0.5f));
        _caption = Template.Get("Tutorial/Parts/Caption").Instantiate(World, toasts).Require<TweeningToastMessage>();
        _caption.ShowAt(text, ToastManager.ToastType.Message, new(0, toasts.ToLocal(top).Y));
    }

    void TakeCaptionAway()
    {
        if (_caption.Exists()) _caption.Leave();
    }

    /// What the player has lit once needs no lesson. Others that it hits, and those of the end of a level, go off without him.
    void OnPowerUpLaunched(PowerUpType powerUp)
    {
        TakeCaptionAway();
        if (_level is { State: InGameState.Play, Logic.IsPlaying: false } && !Global.Notes!.litPowerUps.Contains(powerUp))
            Global.ChangeNotes(notes => notes.litPowerUps.Add(powerUp));
    }

    bool IsUntouched => _level is { State: InGameState.Play, GoalManager.ElapsedMoveCount: 0 };

    public void CheckInGamePlayStart()
    {
        if (!IsEnabled || _level!.StartInfo is { autoPlayMode: true } or { agentMode: true }) return;
        if (FindLevelLesson(_level.StartInfo) is { } lesson) _levelLesson = StartRoutine(ProcessDelayInGameTutorial(lesson, _levelLesson));
    }

    static TutorialData? FindLevelLesson(InGameStartInfo start)
    {
        var isMain = start.levelCategoryID == LevelCategory.MAIN;
        var lessons = DataManager.I.GetDatas<TutorialData>(DataManager.Key.TutorialData).Where(IsValid).ToList();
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

    /// Who opens the menu first, or is told something, finds the lesson behind it.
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

public sealed partial class PlayerNotes
{
    /// Alone, or what several have become together.
    public List<PowerUpType> litPowerUps = [];

    /// Out of groups of pieces.
    public List<PowerUpType> madePowerUps = [];

    /// That two power-ups side by side go off together.
    public bool hasReadOfPair;

    /// Of which the player has read why they take more hits.
    public List<string> strongBlockers = [];

    /// How often a great bang has got a word.
    public int cheersForBangs;
}
