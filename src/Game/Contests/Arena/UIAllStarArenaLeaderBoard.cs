namespace Fernwick;

/// How the arena stands, and the way to its next round. When it is over, this shows the result instead.
public sealed class UIAllStarArenaLeaderBoard : APopup
{
    UICountdown _timer = null!;
    UIRankingBoard _board = null!;
    UIAllStarArenaResult _result = null!;
    Node _playButton = null!, _next = null!;
    Text _allClear = null!, _playText = null!;

    public override PopupID PopupID => PopupID.AllStarArenaLeaderBoard;

    static bool IsOver => Global.Player!.Contests.IsEndedAllStarArena();
    protected override void OnUIInit() => _timer.Ended += () => StartRoutine(ProcessEnd());
    protected override Action? ClaimResult => _result.Node.Active ? _result.OnBtnClaim : null;

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        (_board.Node.Active, _result.Node.Active) = (!IsOver, IsOver);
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
            _board.Show(notes.allStarArenaLastPopupShownRanking, ref notes.allStarArenaOnceAnimation);
            notes.allStarArenaLastPopupShownRanking = _board.MyRank;
        });
    }

    /// The arena closes while the player looks at it: the table gives way to the result, with what the others had at the end.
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
        else PrePlay.ShowAllStarArenaPrePlay();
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
