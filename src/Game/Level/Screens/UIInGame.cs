namespace Fernwick;

/// <summary>The page over a level in play: its goals, moves and boosters.</summary>
public sealed partial class UIInGame : APage, IWayToMerge
{
    const string DimmerOfEnter = "UIInGame.ProcessEnterTween", DimmerOfWinStreak = "UIInGame.ProcessShowPrePlayBoosterWinStreakObject";

    const float DimmedAlpha = 0.45f, DimmingSeconds = 0.15f;

    /// <summary>Fall of the pieces when a level begins. `FallHeight`: cells that each piece falls. `FallSeconds`: seconds that this takes.
    /// `FallDelay`: seconds until the first row falls. `FallStep`: seconds from one row to the next.</summary>
    const float FallHeight = 7, FallSeconds = 0.32f, FallDelay = 0.12f, FallStep = 0.035f;

    UIInGameLevelInfo _levelInfo = null!;
    UIInGameGoalInfo _goalInfo = null!;
    UIInGameMoveCountInfo _moveCountInfo = null!;
    UIInGameBoosterInfo _boosterInfo = null!;
    UIInGameReadyBoosterInfo _readyBoosterInfo = null!;
    UIInGameBonusTime _bonusTime = null!;
    UIInGameSkillInfo _skillInfo = null!;
    UIInGameAllStarArenaInfo _allStarArenaInfo = null!;
    UIThemeByDifficulty _themeByDifficulty = null!, _difficultyCall = null!;
    UIPrePlayBoosterBucket _prePlayBoosterBucket = null!;
    Node _resultParent = null!, _prePlayBoosterWinStreakObjectParent = null!, _missionEffectParent = null!;

    // The two bars: their nodes, the animations with which they come in, and the places to which they go when the board is hidden.
    Group _topUIRoot = null!, _bottomUIRoot = null!;
    Node _hooks = null!;
    TweenAnimation _topBarTweener = null!, _bottomBarTweener = null!;
    Vector2 _topHidingPos = new(0, 400), _bottomHidingPos = new(0, -400);

    Vector2 _originTopBarLocalPos, _originBottomUIRootPos;

    /// <summary>True while the enter animation is running.</summary>
    bool _isPlaying;

    InGameWinningStreakObject? _winningStreakObject;
    UIMissionIconMoveEffect? _missionEffect;

    InGameManager _level = null!;
    InGameLogic Logic => _level.Logic;

    public override PageID PageID => PageID.InGame;

    protected override void OnUIInit()
    {
        _level = World.Get<InGameManager>();
        (_originTopBarLocalPos, _originBottomUIRootPos) = (_topUIRoot.Node.Rect!.AnchoredPosition, _bottomUIRoot.Node.Rect!.AnchoredPosition);
        _moveCountInfo.Init();
        _bonusTime.Init(_moveCountInfo);
        _boosterInfo.Init();
        _readyBoosterInfo.Disable();
        ListenToLogic();
    }

    protected override void OnUIEnable() => _level.OnStateChanged += PopBubbles;
    protected override void OnUIDisable() => _level.OnStateChanged -= PopBubbles;

    /// <summary>Closes all bubbles when the level ends: they would stay open until the next touch.</summary>
    static void PopBubbles(InGameState state)
    {
        if (state > InGameState.Play) PopupManager.I.PopModeless();
    }

    void ListenToLogic()
    {
        _level.OnHoldTouches = TopDimmer.I.Hold;
        _level.InputController.IsCovered = () => !PopupManager.I.IsOnTop(Node) || UIManager.IsDimmerEnabled() || TopDimmer.I.IsInTheWay;
        _level.InputController.IsBlockedForMoment = place => PopupManager.I.IsOnTop(Node) && TopDimmer.I.IsAloneAt(place);
        _level.Course.IsUIInGamePlaying = () => _isPlaying || TopDimmer.I.IsEnabled();
        _level.Course.OnStartAgain = PopupManager.I.ClearPopups;
        _level.Course.OnRestartUI = ProcessOnRestartUI;
        _level.Course.OnContinueUI = OnContinueUI;
        _level.Course.OnShowResultScreen = OnShowResultScreen;
        _level.Course.OnFail = OnFail;
        _level.Course.OnResultNotSaved = static answer => PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Contents = StringDataManager.I.GetString("result_not_kept.desc"), closeAtMarginClick = false, OnConfirmAction = answer,
        }, hidePrev: false);
        _level.Course.OnShowLevelFail = ShowLevelFail;
        _level.Course.OnNoValidMoves = OnNoValidMoves;
        Logic.Boosters.OnReadyBooster = OnReadyBooster;
        Logic.Boosters.OnCancelReadyBooster = OnCancelReadyBooster;
        Logic.Boosters.OnRefuse = SayWhyNot;
        Logic.Boosters.OnUpdateBoosterInfo = _boosterInfo.UpdateInfo;
        _level.BonusTime.OnEnableBonusTime = OnEnabledBonusTime;
        _level.BonusTime.OnDisableBonusTime = OnDisabledBonusTime;
        Logic.PrePlayBoosters.ShowPrePlayBoosterWinStreakObject = ProcessShowPrePlayBoosterWinStreakObject;
        Logic.PrePlayBoosters.FlyWinStreakBooster = FlyWinStreakBooster;
        Logic.PrePlayBoosters.ShowPrePlayBoosters = _prePlayBoosterBucket.SetInfo;
        Logic.PrePlayBoosters.FlyPrePlayBooster = (type, coord) => _prePlayBoosterBucket.Fly(type, _missionEffectParent, PlaceOf(coord));
        _level.MissionManager.OnShowBasicMissionEffectOnPlay = OnShowBasicMissionEffectOnPlay;
    }

    // ---- start and restart

    protected override void OnUIPush()
    {
        UpdateOnRestartUI();
        StartRoutine(ProcessEnterTween());
    }

    protected override void OnUIPop()
    {
        _bonusTime.Disable();
        _goalInfo.Disable();
    }

    void UpdateOnRestartUI()
    {
        _moveBeforeBooster = null;
        ResetBars();
        _level.CameraManager.ShowBoard();
        RemoveResultScreen();
        _levelInfo.SetInfo();
        _skillInfo.SetInfo();
        _levelInfo.Node.Active = !_skillInfo.Node.IsActive;
        _allStarArenaInfo.SetInfo(_level.StartInfo);
        _goalInfo.Enable();
        _goalInfo.SetInfo();
        _moveCountInfo.SetInfo();
        _boosterInfo.CancelReadyBooster();
        _boosterInfo.UpdateInfo();
        _readyBoosterInfo.Disable();
        _prePlayBoosterBucket.Disable();
        _bonusTime.Disable();
        Global.TemporaryInfoManager.selectedDisplayDifficultyType = _level.DisplayDifficulty;
        _themeByDifficulty.Set(_level.DisplayDifficulty);
    }

    void ResetBars()
    {
        World.Tweens.Kill(_topUIRoot);
        (_topUIRoot.Node.Rect!.AnchoredPosition, _bottomUIRoot.Node.Rect!.AnchoredPosition) = (_originTopBarLocalPos, _originBottomUIRootPos);
        _topUIRoot.Alpha = _bottomUIRoot.Alpha = 1;
        _hooks.Active = true;
    }

    /// <summary>Shows the start of the level. The level waits for the end of this routine.</summary>
    IEnumerator<Wait> ProcessEnterTween()
    {
        _isPlaying = true;
        _difficultyCall.Set(DisplayDifficultyType.None);
        using var dimmer = TopDimmer.I?.Hold(DimmerOfEnter);
        try
        {
            _topBarTweener.Restart();
            _bottomBarTweener.Restart();
            _level.CameraManager.PlayEnterTween();
            World.Sounds.Play("sfx_common_move");
            _difficultyCall.Set(_level.DisplayDifficulty);
            var pieces = DropPieces();
            while (_topBarTweener.IsPlaying || _bottomBarTweener.IsPlaying || _level.CameraManager.IsPlaying()) yield return Wait.NextFrame;
            yield return pieces;
            _skillInfo.InitPos();
            yield return Wait.For(_allStarArenaInfo.ProcessShowTryCount(_level.StartInfo.tryCount));
        }
        finally
        {
            _isPlaying = false;
        }
    }

    /// <summary>Lets the pieces fall into their cells, the lowest first. Returns the fall that ends last.</summary>
    Tween DropPieces()
    {
        var (last, longest) = (default(Tween), 0f);
        foreach (var cell in _level.Board.CellsInView)
        {
            if (cell is not { CoverElement: null, BaseElement: { View: { } view } piece } || !piece.IsPiece()) continue;
            var delay = FallDelay + FallStep * cell.Coord.y + FallStep / 2 * (cell.Coord.x % 3);
            view.Node.Position = new(0, FallHeight);
            var fall = view.Node.MoveTo(Vector2.Zero, FallSeconds).Delay(delay).Ease(Ease.OutBack);
            if (delay >= longest) (last, longest) = (fall, delay);
        }
        return last;
    }

    IEnumerator<Wait> ProcessOnRestartUI()
    {
        UpdateOnRestartUI();
        yield return Wait.For(_allStarArenaInfo.ProcessShowTryCount(_level.StartInfo.tryCount));
    }

    // ---- boosters

    void OnReadyBooster(BoosterData booster, Node? button)
    {
        _readyBoosterInfo.SetInfo(booster, button);
        if (booster.highlightBoard) LightTopBar(false);
    }

    /// <summary>Dims the top bar while a booster is aimed at the board.
    /// Hides the ropes, because they would show through the dimmed signs that hang on them.</summary>
    void LightTopBar(bool isLit)
    {
        _hooks.Active = isLit;
        World.Tweens.Kill(_topUIRoot);
        _topUIRoot.FadeTo(isLit ? 1 : DimmedAlpha, DimmingSeconds).Id(_topUIRoot);
    }

    void OnCancelReadyBooster()
    {
        LightTopBar(true);
        _boosterInfo.CancelReadyBooster();
        _readyBoosterInfo.Disable();
    }

    /// <summary>Shows the lantern of the winning streak, from which the power-ups come.</summary>
    IEnumerator<Wait> ProcessShowPrePlayBoosterWinStreakObject(int winStreakDataID, int runningIndex, bool isLast)
    {
        var path = $"UI/Screens/Page/InGame/InGameWinningStreakObject/{winStreakDataID}";
        if (!World.Resources.Exists(path)) yield break;
        using var dimmer = TopDimmer.I?.Hold(DimmerOfWinStreak);
        _winningStreakObject = Template.Get(path).Instantiate(World, _prePlayBoosterWinStreakObjectParent).Require<InGameWinningStreakObject>();
        var show = _winningStreakObject.Node.Require<ClipPlayer>();
        show.Play((isLast, runningIndex) switch { (true, 0) => "all", (true, _) => "last", (false, 0) => "first", _ => "middle" });
        while (show.Exists() && show.IsPlaying) yield return Wait.NextFrame;
        if (show.Exists()) show.Node.Destroy();
    }

    IEnumerator<Wait> FlyWinStreakBooster(PrePlayBoosterType type, Coord coord)
    {
        if (_winningStreakObject.Exists()) yield return Wait.For(_winningStreakObject.Fly(type, _missionEffectParent, PlaceOf(coord)));
    }

    /// <summary>Says why a booster does nothing in this cell.</summary>
    void SayWhyNot(Coord coord)
    {
        var text = StringDataManager.I.GetString(
            _level.Board.GetBaseElementInView(coord)?.IsValidSink() is true ? "booster.must_sink" : "booster.in_vain");
        if (coord == Coord.none) ToastManager.I.ShowAtTouch(text);
        else ToastManager.I.ShowTweeningToastMessageToWorldPos(text, PlaceOf(coord));
    }

    /// <summary>Returns the place of a cell on the screen.</summary>
    Vector2 PlaceOf(Coord coord) => _level.CameraManager.Camera_Board.ToScreen(_level.Board.GetWorldPos(coord));

    void OnShowBasicMissionEffectOnPlay(MissionData mission, int count, Vector2 worldPos)
    {
        if (Logic.IsFastMode()) return;
        if (!_missionEffect.Exists() || !_missionEffect.IsCounting)
        {
            var effect = Template.Get("UI/Screens/Page/InGame/BasicMission/IconMoveEffectOnPlay").Instantiate(World, _missionEffectParent);
            _missionEffect = effect.Require<UIMissionIconMoveEffect>();
            _missionEffect.Run(mission, _level.CameraManager.Camera_Board.ToScreen(worldPos));
        }
        _missionEffect.Add(count);
    }

    // ---- the menu and the back key

    /// <summary>Opens the menu, which stops the time, even while elements are falling.</summary>
    void OnBtnOption()
    {
        if (_level.State != InGameState.Play || !_level.InputController.Enabled) return;
        if (_level.GoalManager.HasMoveCount() && _level.GoalManager.HasGoal()) PopupManager.I.Push(PopupID.InGameOption);
    }

    protected override bool OnUIBtnEscape()
    {
        if (!Logic.Boosters.PutBack() && !_bonusTime.OnUIBtnEscape() && _resultScreen?.OnBtnEscape() is not true) OnBtnOption();
        return true;
    }

    // ---- automatic play

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_level.State == InGameState.End) _resultScreen?.OnBtnEscape();
        if (_level.State != InGameState.Play || Global.Player is not { } player) return true;
        Logic.IsAutoUI = true;
        if (Logic.Boosters.IsBoosterPlaying())
        {
            _boosterInfo.UseReadyBooster();
            return true;
        }
        if (autoPlayData.purchase && !Logic.IsPlayingOrWaiting() && !Logic.IsSkillReserved() && _boosterInfo.PressRandomBooster()) return true;
        if (player.GetUserPlayData(_level.StartInfo.levelCategoryID).loseStreakCount > 1) _level.ResultEvaluator.ForceClear = true;
        else if (autoPlayData.addMoveCount > 0 && !_level.AddedMoveCountForUIAuto)
        {
            _level.AddedMoveCountForUIAuto = true;
            _level.GoalManager.SetMoveCount(_level.GoalManager.MoveCount + autoPlayData.addMoveCount);
        }
        return true;
    }

    protected override bool OnStopAuto()
    {
        Logic.IsAutoUI = _level.ResultEvaluator.ForceClear = false;
        return true;
    }
}
