namespace Fernwick;

/// <summary>Shows how a level ends: an offer to go on, the result, or the loss.</summary>
public sealed partial class UIInGame
{
    const string DimmerOfLastHope = "UIInGame.PlayOnWith";
    const float SecondsBeforeAiming = 0.35f, MostSecondsBeforeAiming = 1.5f;

    UIResult? _resultScreen;

    /// <summary>`MoveUID` at the time when the player last went on with a booster only; null while there are moves.</summary>
    uint? _moveBeforeBooster;

    static PlayerView? NewPlayer => Global.Player;
    static PlayerView? OldPlayer => Global.TemporaryInfoManager.oldPlayer ?? Global.Player?.Clone();

    // ---- out of moves

    /// <summary>Called when the moves are used up. While boosters can still win the level, points at the next one. If the player has cancelled a
    /// booster, shows the offer again.</summary>
    void OnFail()
    {
        var moveBefore = _moveBeforeBooster;
        _moveBeforeBooster = null;
        if (moveBefore is null)
        {
            PopupManager.I.Push(PopupID.OutOfMove, new UIOutOfMove.Param(OfferToContinue));
            _moveCountInfo.OnFail();
        }
        else if (moveBefore != Logic.MoveUID && _boosterInfo.FindNextOfLastHope() is > 0 and var next) PointAt(next);
        else OfferToContinue();
    }

    void OfferToContinue() => PopupManager.I.Push(_level.StartInfo.PopupOf(PopupID.Continue),
        new UIContinue.Param(_level.OnExitContinuePopup, _level.GoalManager.ContinueCount, _boosterInfo.FindLastHope, PlayOnWith),
        comesByItself: true);

    /// <summary>Goes on without moves, with this booster chosen.</summary>
    void PlayOnWith(int boosterID)
    {
        _moveBeforeBooster = Logic.MoveUID;
        _level.PlayOnWithBoosters();
        _boosterInfo.Press(boosterID);
        StartRoutine(HoldTouchesUntilPause());
    }

    /// <summary>Points at the next booster, but doesn't choose it: a tap that was meant for the last booster might waste it. A touch elsewhere, or
    /// the back key, leads to the offer.</summary>
    void PointAt(int boosterID)
    {
        _moveBeforeBooster = Logic.MoveUID;
        _level.PlayOnWithBoosters();
        _level.ResultEvaluator.Stop();
        _boosterInfo.PointAt(boosterID);
        StartRoutine(AwaitBooster());
    }

    IEnumerator<Wait> AwaitBooster()
    {
        yield return Wait.For(HoldTouchesUntilPause());
        while (_level.State == InGameState.Play && Logic.Boosters.ReadyBoosterData is null && !IsTouchedBesideBoosters) yield return Wait.NextFrame;
        _boosterInfo.PointAt(0);
        if (_level.State == InGameState.Play) _level.ResultEvaluator.Run();
    }

    bool IsTouchedBesideBoosters => World.Input.Keys.Any(static press => press.Key == Key.Escape)
        || World.Input.WentDown && World.Pointer.Press.Over?.Node.FindUp<UIInGameBoosterButton>() is null;

    /// <summary>Blocks touches until the player pauses: the second tap of a double tap must not aim the booster.</summary>
    IEnumerator<Wait> HoldTouchesUntilPause()
    {
        using (TopDimmer.I?.Hold(DimmerOfLastHope)) yield return Wait.For(new Calm(Node).WaitForPause(SecondsBeforeAiming, MostSecondsBeforeAiming));
    }

    void OnContinueUI()
    {
        _boosterInfo.UpdateInfo();
        _moveCountInfo.OnContinue();
        _goalInfo.ExplainLast();
    }

    /// <summary>Shows the popup of a lost level, or only a message if there is no player.</summary>
    void ShowLevelFail()
    {
        var param = new UILevelFail.Param(OldPlayer, NewPlayer);
        if (_level.CanContinue) PopupManager.I.Push(_level.StartInfo.PopupOf(PopupID.LevelFail), param, comesByItself: true);
        else PopupManager.I.ShowMsgBox("The continue screen cannot be shown in the level scene.\nRestarting.", () => _level.Restart(null, null));
    }

    /// <summary>Tells the player that no move is possible. The level starts again for free.</summary>
    void OnNoValidMoves(int coinsBack) => PopupManager.I.Push(PopupID.GeneralForceOneButton, new UIGeneralForceOneButton.Param(
        StringDataManager.I.GetString("no_valid_moves.title"),
        StringDataManager.I.GetString(coinsBack > 0 ? "no_valid_moves.desc_coins" : "no_valid_moves.desc", coinsBack),
        StringDataManager.I.GetString("common.button_restart"), _level.FreeRestart));

    // ---- won

    /// <summary>During bonus time, each touch speeds up the show or ends it.</summary>
    protected override void OnUpdate()
    {
        if (_level.State == InGameState.BonusTime && !_bonusTime.HasButton && World.Input.WentDown) _level.BonusTime.Hurry();
    }

    void OnEnabledBonusTime()
    {
        _bonusTime.Enable();
        _goalInfo.Disable();
    }

    void OnDisabledBonusTime()
    {
        _bonusTime.Disable();
        _goalInfo.Enable();
    }

    void OnShowResultScreen(Protocol_EndInGame.ResponseParam settled)
    {
        if (_level.StartInfo.autoPlayMode) return;
        if (_level.StartInfo.IsForTest)
        {
            PopupManager.I.ShowMsgBox("The result screen cannot be shown in the level scene.\nRestarting.", () => _level.Restart(null, null));
            return;
        }
        HideBars();
        _level.CameraManager.PlayLeaveTween();
        _resultScreen ??= Template.Get("UI/Screens/Page/InGame/Result").Instantiate(World, _resultParent).Require<UIResult>();
        // Clone the player, so that the result screen doesn't change when rivals gain points.
        _resultScreen.Show(new(OldPlayer, NewPlayer?.Clone(), settled));
    }

    public bool CanGoToMerge => !_level.StartInfo.IsForTest;

    /// <summary>Leaves the level for the fair, which opens the merge board.</summary>
    public void GoToMerge()
    {
        Global.TemporaryInfoManager.wayOn = WayOn.MergeBoard;
        _level.ExitInGame();
    }

    void RemoveResultScreen()
    {
        _resultScreen?.Node.Destroy();
        _resultScreen = null;
    }

    /// <summary>Moves both bars away: only the scenery stays.</summary>
    void HideBars()
    {
        const float Seconds = 0.35f;
        _topUIRoot.FadeTo(0, Seconds).Id(_topUIRoot);
        _bottomUIRoot.FadeTo(0, Seconds).Id(_topUIRoot);
        _topUIRoot.Node.MoveAnchoredTo(_originTopBarLocalPos + _topHidingPos, Seconds).Id(_topUIRoot);
        _bottomUIRoot.Node.MoveAnchoredTo(_originBottomUIRootPos + _bottomHidingPos, Seconds).Id(_topUIRoot);
    }
}
