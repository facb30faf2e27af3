namespace Fernwick;

/// How the arena stands, and the way to its next round. When it is over, this shows the result instead.
public sealed class UIAllStarArenaLeaderBoard : APopup
{
    UICountdown _timer = null!;
    UIRankingBoard _board = null!;
    UIAllStarArenaResult _result = null!;
    Node _playButton = null!, _allClear = null!;

    public override PopupID PopupID => PopupID.AllStarArenaLeaderBoard;

    static bool IsOver => Global.Player!.multiPlayInfo.IsEndedAllStarArena();
    protected override bool CanClosePopup() => !_result.Node.Active;

    protected override bool OnUIBtnEscape()
    {
        if (!_result.Node.Active) return base.OnUIBtnEscape();
        _result.OnBtnClaim();
        return true;
    }

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        (_board.Node.Active, _result.Node.Active) = (!IsOver, IsOver);
        _board.SetInfo(standings);
        _result.SetInfo(standings);
        _timer.SetEnd(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player));
        _allClear.Active = player.AllStarArenaPlayInfo!.IsFinished();
        _playButton.Active = !_allClear.Active;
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
            _board.Show(notes.allStarArenaLastPopupShownRanking, ref notes.allStarArenaOnceAnimation);
            notes.allStarArenaLastPopupShownRanking = _board.MyRank;
        });
    }

    /// The arena may have closed while the player looked at it.
    void OnBtnPlay()
    {
        if (!IsOver)
        {
            PrePlay.ShowAllStarArenaPrePlay();
            return;
        }
        OnUISetInfo();
        OnUIPush();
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
