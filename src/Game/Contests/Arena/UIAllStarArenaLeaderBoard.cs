namespace Fernwick;

/// <summary>The standings of the arena, with a button for the next round. Once the arena is over, its result is shown instead.</summary>
public sealed class UIAllStarArenaLeaderBoard : APopup
{
    UICountdown _timer = null!;
    UIRankingBoard _board = null!;
    UIAllStarArenaResult _result = null!;
    Node _playButton = null!, _next = null!;
    Text _allClear = null!, _playText = null!;
    Node _confetti = null!;

    public override PopupID PopupID => PopupID.AllStarArenaLeaderBoard;

    static bool IsOver => Global.Player!.Contests.IsEndedAllStarArena();
    protected override void OnUIInit() => _timer.Ended += () => StartRoutine(ProcessEnd());
    protected override Action? ClaimResult => _result.Node.Active ? _result.OnBtnClaim : null;

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        (_board.Node.Active, _result.Node.Active, _confetti.Active) = (!IsOver, IsOver, false);
        _board.SetInfo(standings);
        _result.SetInfo(standings);
        _timer.SetEnd(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player));
        _allClear.Value = AllStarArenaStandings.DescribeWait(player, standings);
        _allClear.Node.Active = player.AllStarArenaPlayData!.IsFinished();
        _playButton.Active = _next.Active = !_allClear.Node.Active;
        _playText.Value = StringDataManager.I.GetString("common.title_round", player.AllStarArenaPlayData.currRound);
    }

    protected override void OnUIPush()
    {
        if (_result.Node.Active)
        {
            _result.Show();
            return;
        }
        Global.ChangeNotes(notes =>
        {
            if (notes.allStarArenaLastPopupShownRanking < 1) _board.TellFirstPrize();
            if (_allClear.Node.Active && !notes.hasSeenArenaFinish) StartRoutine(ProcessFinish());
            else _board.Show(notes.allStarArenaLastPopupShownRanking, ref notes.allStarArenaOnceAnimation);
            notes.hasSeenArenaFinish = _allClear.Node.Active;
            notes.allStarArenaLastPopupShownRanking = _board.MyRank;
        });
    }

    /// <summary>Called after the last round. Moves the player's row from the last place up to its own.</summary>
    IEnumerator<Wait> ProcessFinish()
    {
        yield return _board.ShowWay(AllStarArenaStandings.GetAllStarArenaStandings(Global.Player!).Count);
        // If the arena has ended meanwhile, the result shows its own effects.
        if (_result.Node.Active) yield break;
        _confetti.Active = _board.MyRank <= RankingRow.Medals;
        World.Sounds.Play(RankingRow.JingleOf(_board.MyRank));
    }

    /// <summary>Called if the arena ends while this popup is open: fetches the final standings and shows the result.</summary>
    IEnumerator<Wait> ProcessEnd()
    {
        yield return Global.ContestManager.AllStarArena.Fetch(FetchData.ForPlayer(nameof(UIAllStarArenaLeaderBoard)));
        if (!IsOver || _result.Node.Active) yield break;
        OnUISetInfo();
        OnUIPush();
    }

    void OnBtnPlay()
    {
        if (IsOver) StartRoutine(ProcessEnd());
        else AllStarArenaStep.BeginRound();
    }

    void OnBtnInfo() => PopupManager.I.Push(PopupID.AllStarArenaGuide);

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_result.Node.Active) _result.OnBtnClaim();
        else if (autoPlayData.playAllStarArena && _playButton.Active) OnBtnPlay();
        else Pop();
        return true;
    }
}
