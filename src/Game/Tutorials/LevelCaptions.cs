namespace Fernwick;

/// <summary>Shows captions above the board that explain or praise something while the player goes on playing.
/// During a lesson, such captions wait or are left out.</summary>
public sealed class LevelCaptions : Component
{
    static readonly Dictionary<PowerUpType, string> _captions = new()
    {
        [PowerUpType.Line] = "tutorial.cracker_made",
        [PowerUpType.Area] = "tutorial.star_bomb_made",
    };

    InGameManager _level = null!;
    TweeningToastMessage? _caption;

    bool IsLessonRunning => Node.Require<TutorialManager>().IsRunning;

    /// <summary>True until the level is won. Pieces may still fall after that.</summary>
    bool IsStillToBeWon => _level is { State: InGameState.Play, GoalManager: var goals } && goals.GetRemainGoalTotal() > 0;

    /// <summary>True while a lesson runs or a caption is shown.</summary>
    bool IsSpeaking => IsLessonRunning || _caption.Exists();

    public void ListenTo(InGameManager level)
    {
        _level = level;
        _level.OnStateChanged += OnStateChanged;
        _level.Course.HostHelped += () =>
            ShowCaption(StringDataManager.I.GetString("level.moves_from_host", StringDataManager.I.GetString(DailyHello.HourTextID)));
        _level.Logic.PowerUps.OnPowerUpGenerated += OnPowerUpMade;
        _level.Logic.PowerUps.OnResultPowerUpLaunched += OnPowerUpLaunched;
        _level.Logic.OnEndedStrictPlaying += PraiseGreatMove;
        _level.Logic.OnEndedStrictPlaying += ExplainPair;
        OnStateChanged(_level.State);
    }

    void OnStateChanged(InGameState state)
    {
        if (state != InGameState.Play) return;
        NotePieces();
        if (_level.GoalManager.ElapsedMoveCount == 0 && FindTextOfStrongBlocker() != "") StartRoutine(ProcessExplainStrongBlocker());
    }

    // ---- new power-ups

    /// <summary>Explains a power-up if the player makes it before its lesson has come. Each kind is explained once.</summary>
    void OnPowerUpMade(ABE_PowerUp made)
    {
        var notes = Global.Notes!;
        if (!TutorialManager.IsEnabled || !IsStillToBeWon) return;
        TakeCaptionAway();
        var powerUp = made.PowerUpType;
        if (notes.madePowerUps.Contains(powerUp)) return;
        if (made is BE_PowerUp_Color wheel)
        {
            StartRoutine(ProcessExplainWheel(wheel));
            return;
        }
        if (IsLessonRunning) return;
        Global.ChangeNotes(changed => changed.madePowerUps.Add(powerUp));
        if (!notes.litPowerUps.Contains(powerUp)) ShowCaption(StringDataManager.I.GetString(_captions[powerUp]));
    }

    /// <summary>Notes which power-ups the player has set off. Power-ups that go off at the end of a level, or because another
    /// one has hit them, don't count.</summary>
    void OnPowerUpLaunched(PowerUpType powerUp)
    {
        TakeCaptionAway();
        if (_level is { State: InGameState.Play, Logic.IsPlaying: false } && !Global.Notes!.litPowerUps.Contains(powerUp))
            Global.ChangeNotes(notes => notes.litPowerUps.Add(powerUp));
    }

    /// <summary>Explains the candy wheel, which has no lesson. Waits until other lessons have ended. Shows nothing if the player makes a move before
    /// that, or if the wheel is gone.</summary>
    IEnumerator<Wait> ProcessExplainWheel(BE_PowerUp_Color wheel)
    {
        for (var moves = _level.GoalManager.ElapsedMoveCount; IsLessonRunning;)
        {
            yield return Wait.NextFrame;
            if (!IsStillToBeWon || _level.GoalManager.ElapsedMoveCount != moves) yield break;
        }
        if (!_level.Board.CellsInView.Exists(cell => cell.BaseElement == wheel)) yield break;
        Global.ChangeNotes(static notes => notes.madePowerUps.Add(PowerUpType.Color));
        ShowCaption(StringDataManager.I.GetString($"tutorial.candy_wheel_made.{wheel.PieceColorType}".ToLowerInvariant()));
    }

    /// <summary>Explains once why two power-ups side by side glow, unless the player has already combined two of them.</summary>
    void ExplainPair()
    {
        if (IsPairUnexplained) StartRoutine(ProcessExplainPair());
    }

    IEnumerator<Wait> ProcessExplainPair()
    {
        while (_caption.Exists()) yield return Wait.NextFrame;
        if (!IsPairUnexplained) yield break;
        Global.ChangeNotes(static notes => notes.hasReadOfPair = true);
        ShowCaption(StringDataManager.I.GetString("tutorial.side_by_side"));
    }

    bool IsPairUnexplained => TutorialManager.IsEnabled && !IsLessonRunning && IsStillToBeWon && !HasJoinedPowerUps && !Global.Notes!.hasReadOfPair
        && _level is { State: InGameState.Play, Logic: { IsStrictPlaying: false, PowerUps: var powerUps } }
        && _level.Board.CellsInView.Exists(cell => powerUps.IsPowerUpInView(cell.Coord) && powerUps.IsBesidePowerUp(cell.Coord));

    internal static bool HasJoinedPowerUps => Global.Notes!.litPowerUps.Exists(static lit => lit > PowerUpType.Combination);

    // ---- blockers that take several hits

    /// <summary>Explains once how to recognise a blocker that takes more hits than the one in its lesson.</summary>
    IEnumerator<Wait> ProcessExplainStrongBlocker()
    {
        const float Pause = 0.5f;
        do yield return Wait.Seconds(Pause);
        while (IsSpeaking || PopupManager.I.GetStackCount() > 0 || World.Root.Find<UIMissionBubble>(false) is not null);
        if (FindTextOfStrongBlocker() is not { Length: > 0 } news) yield break;
        Global.ChangeNotes(notes => notes.strongBlockers.Add(news));
        ShowCaption(StringDataManager.I.GetString(news));
    }

    /// <summary>Returns the ID of the text about the first blocker on the board that takes several hits and is new to the player,
    /// or an empty text.</summary>
    string FindTextOfStrongBlocker() =>
        !TutorialManager.IsEnabled || _level is not { State: InGameState.Play, StartInfo: { autoPlayMode: false, agentMode: false } } ? ""
        : _level.Board.CellsInView.SelectMany(static cell => new AElement?[] { cell.BaseElement, cell.CoverElement })
            .Where(static element => element?.GetStage() > 1)
            .Select(static element => DataManager.I.GetElementGoalData(element!.ID)?.strongID ?? "")
            .FirstOrDefault(static words => words != "" && !Global.Notes!.strongBlockers.Contains(words), "");

    // ---- great moves

    // `_pieces`: UIDs of the pieces that were on the board when it last came to rest. `_moves`: number of moves until then.
    HashSet<uint> _pieces = [];
    int _moves;
    bool _hasPraised;

    /// <summary>Number of texts that praise a great move. The game shows all of them in turn before it repeats the first.</summary>
    const int TextsOfPraise = 16;

    void NotePieces()
    {
        _pieces = [.. _level.Board.CellsInView.Select(static cell => cell.BaseElement).OfType<BE_Piece>().Select(static piece => piece.UID)];
        _moves = _level.GoalManager.ElapsedMoveCount;
        _hasPraised &= _moves > 0;
    }

    /// <summary>Praises a single tap that has cleared more than half of the board, once in each level.</summary>
    void PraiseGreatMove()
    {
        var (pieces, moves) = (_pieces, _moves);
        NotePieces();
        if (_hasPraised || _moves != moves + 1 || pieces.Count(_pieces.Contains) * 2 >= pieces.Count) return;
        if (IsSpeaking || PopupManager.I.GetStackCount() > 0 || _level is not { State: InGameState.Play, GoalManager: var goals }
            || !goals.HasGoal() || !goals.HasMoveCount()) return;
        _hasPraised = true;
        ShowCaption(StringDataManager.I.GetString($"level.big_bang.{Global.Notes!.cheersForBangs % TextsOfPraise}"));
        Global.ChangeNotes(static notes => notes.cheersForBangs++);
    }

    // ---- the caption

    /// <summary>Shows a text right above the board, where it covers no cell.</summary>
    void ShowCaption(string text)
    {
        var (toasts, board) = (ToastManager.I.Node, _level.Board);
        var top = _level.CameraManager.Camera_Board.ToScreen(board.GetWorldPos(board.MaxCoordInView) + new Vector2(0.5f));
        _caption = Template.Get("Tutorial/Parts/Caption").Instantiate(World, toasts).Require<TweeningToastMessage>();
        _caption.ShowAt(text, ToastManager.ToastType.Message, new(0, toasts.ToLocal(top).Y));
    }

    void TakeCaptionAway()
    {
        if (_caption.Exists()) _caption.Leave();
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>Kinds of power-ups that the player has set off, alone or combined.</summary>
    public List<PowerUpType> litPowerUps = [];

    /// <summary>Kinds of power-ups that the player has made out of pieces, outside of lessons.</summary>
    public List<PowerUpType> madePowerUps = [];

    /// <summary>True once the player has read that two power-ups side by side go off together.</summary>
    public bool hasReadOfPair;

    /// <summary>IDs of the texts about strong blockers that the player has read.</summary>
    public List<string> strongBlockers = [];

    /// <summary>Number of times that a great move was praised, in all levels.</summary>
    public int cheersForBangs;
}
