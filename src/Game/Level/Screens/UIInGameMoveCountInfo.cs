namespace Fernwick;

/// <summary>Shows the moves that are left. Warns when only a few are left, and counts up the new moves of a continue.</summary>
public sealed class UIInGameMoveCountInfo : Component
{
    const string AnimNameAniInGameMovesIdle = "ani_ingame_moves_idle";
    const string AnimNameAniInGameMovesContinue = "ani_ingame_moves_Continue";
    const string AnimNameAniInGameMovesLast5Moves = "ani_ingame_moves_last5moves";
    const string DimmerIDContinue = "UIInGameMoveCountInfo.CONTINUE";

    /// <summary>Look of the number in the levels of a category.</summary>
    sealed class LevelCategoryData
    {
        public int LevelCategoryID { get; private init; }
        public TextStyle NormalText { get; private init; } = null!;
        public TextStyle HardText { get; private init; } = null!;
        public TextStyle VeryHardText { get; private init; } = null!;

        public TextStyle GetText(DisplayDifficultyType type) => type switch
        {
            DisplayDifficultyType.VeryHard => VeryHardText,
            DisplayDifficultyType.Hard => HardText,
            _ => NormalText,
        };
    }

    readonly List<LevelCategoryData> _levelCategoryDatas = [];
    Text _moveCountText = null!;
    ClipPlayer _animation = null!;
    Node _lastMoveNotice = null!, _continueShowEndEffectParent = null!;

    int _moveCount = -1, _countedMoves;

    /// <summary>False from the last move until the player continues: the number stays as it is.</summary>
    bool _followsMoves;

    /// <summary>Blocks touches until the new moves are counted up, so that nothing interrupts that.</summary>
    IDisposable? _dimmer;

    InGameManager _level = null!;
    static int NoticeCount => ConstDataManager.I.Data.numberOfMovesToShowNotice;

    public Vector2 ScreenPos => _moveCountText.Node.WorldPosition;

    public void Init()
    {
        _level = World.Get<InGameManager>();
        _level.GoalManager.OnMoveCountUpdated += OnUpdatedMoveCount;
    }

    protected override void OnDisable() => ReleaseDimmer();

    protected override void OnDestroy()
    {
        if (_level is not null) _level.GoalManager.OnMoveCountUpdated -= OnUpdatedMoveCount;
    }

    public void SetInfo()
    {
        _followsMoves = true;
        _moveCountText.Style = GetLevelCategoryData(_level.StartInfo.levelCategoryID).GetText(_level.DisplayDifficulty);
        _moveCount = -1;
        _lastMoveNotice.Active = false;
        OnUpdatedMoveCount(_level.GoalManager.MoveCount);
        _animation.Play(AnimNameAniInGameMovesIdle);
    }

    LevelCategoryData GetLevelCategoryData(int levelCategoryID)
    {
        if (_levelCategoryDatas.Find(style => style.LevelCategoryID == levelCategoryID) is { } found) return found;
        Log.Error("Level", $"Failed UIInGameMoveCountInfo.GetLevelCategoryData. Invalid LevelCategoryID : {levelCategoryID}");
        return _levelCategoryDatas[0];
    }

    void OnUpdatedMoveCount(int moveCount)
    {
        if (!_followsMoves || _dimmer is not null || moveCount == _moveCount) return;
        if (!_level.Logic.IsFastMode()) Warn(moveCount);
        Show(moveCount);
    }

    /// <summary>Shows this number of moves. Also called by bonus time, which counts the moves down.</summary>
    public void Show(int moveCount)
    {
        _moveCount = moveCount;
        _moveCountText.SetNumber(moveCount);
    }

    void Warn(int moveCount)
    {
        // Hide the notice: it is no longer true.
        if (moveCount < NoticeCount) _lastMoveNotice.Active = false;
        if (moveCount < _moveCount && moveCount <= NoticeCount)
        {
            if (moveCount == NoticeCount) StartRoutine(ShowNotice());
            if (!_animation.IsPlayingClip(AnimNameAniInGameMovesLast5Moves)) _animation.Play(AnimNameAniInGameMovesLast5Moves);
        }
        else if (moveCount > _moveCount && moveCount > NoticeCount) Calm();
    }

    /// <summary>Waits until the board is at rest, because the move may win the level, or the next one may follow at once.</summary>
    IEnumerator<Wait> ShowNotice()
    {
        do yield return Wait.NextFrame;
        while (_level.State == InGameState.Play && _level.Logic.IsPlayingOrWaiting());
        if (_level.State != InGameState.Play || _moveCount != NoticeCount || !_level.GoalManager.HasGoal() || IsTextShown) yield break;
        World.Sounds.Play("sfx_moves_alert_appear");
        World.Sounds.Warm(["sfx_continue_enter_jingle", "sfx_levelFailure_enter_jingle"]);
        _lastMoveNotice.Active = true;
    }

    /// <summary>True while a lesson or a message is shown: the notice must not cover it.</summary>
    static bool IsTextShown =>
        BehaviorTreeManager.I is { IsRunning: true } || ToastManager.I?.Node.FindAll<TweeningToastMessage>(false).Count > 0;

    /// <summary>Ends the warning.</summary>
    public void Calm() => _animation.Play(AnimNameAniInGameMovesIdle);

    /// <summary>Called when the notice has been shown for long enough.</summary>
    void OnEndAnimation()
    {
        World.Sounds.Play("sfx_moves_alert_disappear");
        _lastMoveNotice.Active = false;
    }

    // ---- the last move, and a continue

    public void OnFail()
    {
        _followsMoves = false;
        Calm();
    }

    public void OnContinue()
    {
        _countedMoves = 0;
        _followsMoves = true;
        _dimmer ??= TopDimmer.I?.Hold(DimmerIDContinue);
        _animation.Play(AnimNameAniInGameMovesContinue);
    }

    /// <summary>Called by events of the clip. The clip runs once for each new move, and counts the number up by one.</summary>
    void OnAnimationParameterizedEvent(string param)
    {
        if (param == "setMove") Show(++_countedMoves);
        if (param == "onEndContinue") StartRoutine(CountOn());
    }

    IEnumerator<Wait> CountOn()
    {
        yield return Wait.NextFrame;
        if (_countedMoves < _level.GoalManager.MoveCount)
        {
            _animation.Play(AnimNameAniInGameMovesContinue);
            yield break;
        }
        ReleaseDimmer();
        // The second tap of a double tap on the price must not make a move.
        _level.InputController.IgnoreTouch();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _continueShowEndEffectParent);
        _animation.Play(NoticeCount < _moveCount ? AnimNameAniInGameMovesIdle : AnimNameAniInGameMovesLast5Moves);
    }

    void ReleaseDimmer()
    {
        _dimmer?.Dispose();
        _dimmer = null;
    }
}
