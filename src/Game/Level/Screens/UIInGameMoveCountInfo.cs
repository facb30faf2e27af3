namespace Fernwick;

/// The moves that are left. It warns when they run out, and counts up what a continue brings.
public sealed class UIInGameMoveCountInfo : Component
{
    const string ANIMNAME_ANI_INGAME_MOVES_IDLE = "ani_ingame_moves_idle";
    const string ANIMNAME_ANI_INGAME_MOVES_CONTINUE = "ani_ingame_moves_Continue";
    const string ANIMNAME_ANI_INGAME_MOVES_LAST5MOVES = "ani_ingame_moves_last5moves";
    const string DIMMER_ID_CONTINUE = "UIInGameMoveCountInfo.CONTINUE";

    /// How the number is written in the levels of a category.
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

    int _moveCount = -1, _continueShowMoveCount;

    /// A lost level keeps its number until it goes on.
    bool _updateMoveCount;

    /// Until the new moves are counted up: no other clip may break that off.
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
        _updateMoveCount = true;
        _moveCountText.Style = GetLevelCategoryData(_level.StartInfo.levelCategoryID).GetText(_level.DisplayDifficulty);
        _moveCount = -1;
        _lastMoveNotice.Active = false;
        OnUpdatedMoveCount(_level.GoalManager.MoveCount);
        _animation.Play(ANIMNAME_ANI_INGAME_MOVES_IDLE);
    }

    LevelCategoryData GetLevelCategoryData(int levelCategoryID)
    {
        if (_levelCategoryDatas.Find(style => style.LevelCategoryID == levelCategoryID) is { } found) return found;
        Log.Error("Level", $"Failed UIInGameMoveCountInfo.GetLevelCategoryData. Invalid LevelCategoryID : {levelCategoryID}");
        return _levelCategoryDatas[0];
    }

    void OnUpdatedMoveCount(int moveCount)
    {
        if (!_updateMoveCount || _dimmer is not null || moveCount == _moveCount) return;
        if (!_level.Logic.IsFastMode()) Warn(moveCount);
        Show(moveCount);
    }

    /// Bonus time counts them down too.
    public void Show(int moveCount)
    {
        _moveCount = moveCount;
        _moveCountText.SetNumber(moveCount);
    }

    void Warn(int moveCount)
    {
        // It lies over the board, and is no longer true.
        if (moveCount < NoticeCount) _lastMoveNotice.Active = false;
        if (moveCount < _moveCount && moveCount <= NoticeCount)
        {
            if (moveCount == NoticeCount) StartRoutine(ShowNotice());
            if (!_animation.IsPlayingClip(ANIMNAME_ANI_INGAME_MOVES_LAST5MOVES)) _animation.Play(ANIMNAME_ANI_INGAME_MOVES_LAST5MOVES);
        }
        else if (moveCount > _moveCount && moveCount > NoticeCount) Calm();
    }

    /// Once the board is at rest: the move may win the level, or the next one is made by then.
    IEnumerator<Wait> ShowNotice()
    {
        do yield return Wait.NextFrame;
        while (_level.State == InGameState.Play && _level.Logic.IsPlayingOrWaiting());
        if (_level.State != InGameState.Play || _moveCount != NoticeCount || !_level.GoalManager.HasGoal() || IsSomethingSaid) yield break;
        World.Sounds.Play("sfx_moves_alert_appear");
        World.Sounds.Warm(["sfx_continue_enter_jingle", "sfx_levelFailure_enter_jingle"]);
        _lastMoveNotice.Active = true;
    }

    /// By a lesson or above the board: nothing else lies over it then.
    static bool IsSomethingSaid =>
        BehaviorTreeManager.I is { IsRunning: true } || ToastManager.I?.Node.FindAll<TweeningToastMessage>(false).Count > 0;

    /// Few moves are no worry any more.
    public void Calm() => _animation.Play(ANIMNAME_ANI_INGAME_MOVES_IDLE);

    /// The notice has been read.
    void OnEndAnimation()
    {
        World.Sounds.Play("sfx_moves_alert_disappear");
        _lastMoveNotice.Active = false;
    }

    // ---- the loss, and the way on

    public void OnFail()
    {
        _updateMoveCount = false;
        Calm();
    }

    public void OnContinue()
    {
        _continueShowMoveCount = 0;
        _updateMoveCount = true;
        _dimmer ??= TopDimmer.I?.Hold(DIMMER_ID_CONTINUE);
        _animation.Play(ANIMNAME_ANI_INGAME_MOVES_CONTINUE);
    }

    /// The clip counts one up each time it runs.
    void OnAnimationParameterizedEvent(string param)
    {
        if (param == "setMove") Show(++_continueShowMoveCount);
        if (param == "onEndContinue") StartRoutine(CountOn());
    }

    IEnumerator<Wait> CountOn()
    {
        yield return Wait.NextFrame;
        if (_continueShowMoveCount < _level.GoalManager.MoveCount)
        {
            _animation.Play(ANIMNAME_ANI_INGAME_MOVES_CONTINUE);
            yield break;
        }
        ReleaseDimmer();
        // Who has touched the price twice doesn't spend what it has bought.
        _level.InputController.IgnoreTouch();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _continueShowEndEffectParent);
        _animation.Play(NoticeCount < _moveCount ? ANIMNAME_ANI_INGAME_MOVES_IDLE : ANIMNAME_ANI_INGAME_MOVES_LAST5MOVES);
    }

    void ReleaseDimmer()
    {
        _dimmer?.Dispose();
        _dimmer = null;
    }
}
