namespace Fernwick;

/// Lessons before the first move of a level, which end with the level, and captions during play.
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

    static readonly Dictionary<PowerUpType, string> _captions = new()
    {
        [PowerUpType.Line] = "tutorial.cracker_made",
        [PowerUpType.Area] = "tutorial.star_bomb_made",
    };

    TweeningToastMessage? _caption;

    /// False once the level is won, even while the last pieces still fall.
    bool IsToBeWon => _level is { State: InGameState.Play, GoalManager: var goals } && goals.GetRemainGoalTotal() > 0;

    /// True while the host teaches something, or a caption is shown.
    bool IsSpeaking => IsRunning || _caption.Exists();

    /// Explains a power-up in a caption if the player makes it before its lesson has come. Each kind is explained once.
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
        if (!notes.litPowerUps.Contains(powerUp)) ShowCaption(StringDataManager.I.GetString(_captions[powerUp]));
    }

    /// Explains the candy wheel, which has no lesson. Waits until other lessons have ended; gives up if the player moves first, or the wheel is gone.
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

    /// Explains once why two power-ups side by side glow, if the player has missed the lesson about that.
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

    /// Explains once how to recognise a blocker that takes more hits than the one in its lesson.
    IEnumerator<Wait> ProcessTellOfStrong()
    {
        const float Pause = 0.5f;
        do yield return Wait.Seconds(Pause);
        while (IsSpeaking || PopupManager.I.GetStackCount() > 0 || World.Root.Find<UIMissionBubble>(false) is not null);
        if (FindStrongNews() is not { Length: > 0 } news) yield break;
        Global.ChangeNotes(notes => notes.strongBlockers.Add(news));
        ShowCaption(StringDataManager.I.GetString(news));
    }

    /// Returns the ID of the text about the first such blocker that is new to the player, or an empty text.
    string FindStrongNews() => !IsEnabled || _level is not { State: InGameState.Play, StartInfo: { autoPlayMode: false, agentMode: false } } ? ""
        : _level.Board.CellsInView.SelectMany(static cell => new AElement?[] { cell.BaseElement, cell.CoverElement })
            .Where(static element => element?.GetStage() > 1)
            .Select(static element => DataManager.I.GetElementGoalData(element!.ID)?.strongID ?? "")
            .FirstOrDefault(static words => words != "" && !Global.Notes!.strongBlockers.Contains(words), "");

    // Pieces on the board when it last came to rest, and the number of moves until then.
    HashSet<uint> _pieces = [];
    int _moves;
    bool _hasCheered;

    /// Number of texts that praise a great move. All of them are used before one comes again.
    internal const int Cheers = 16;

    void NotePieces()
    {
        _pieces = [.. _level!.Board.CellsInView.Select(static cell => cell.BaseElement).OfType<BE_Piece>().Select(static piece => piece.UID)];
        _moves = _level.GoalManager.ElapsedMoveCount;
        _hasCheered &= _moves > 0;
    }

    /// Praises a single tap that has cleared more than half of the board, once in each level.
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

    /// Shows a text right above the board, where it covers no cell.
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

    /// Notes which power-ups the player has set off. Those that go off at the end of a level, or because another one has hit them, don't count.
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

    /// Begins the lesson when no popup is open, for example after the player has closed the menu.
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
    /// Kinds of power-ups that the player has set off, alone or combined.
    public List<PowerUpType> litPowerUps = [];

    /// Kinds of power-ups that the player has made out of pieces, outside of lessons.
    public List<PowerUpType> madePowerUps = [];

    /// True once the player has read that two power-ups side by side go off together.
    public bool hasReadOfPair;

    /// IDs of the texts about strong blockers that the player has read.
    public List<string> strongBlockers = [];

    /// Number of texts that have praised a great move.
    public int cheersForBangs;
}
