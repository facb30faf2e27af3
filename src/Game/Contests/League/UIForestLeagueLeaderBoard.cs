namespace Fernwick;

/// How the league stands. Since the last look the player may have climbed.
public sealed class UIForestLeagueLeaderBoard : APopup
{
    const float TellSeconds = 0.8f;

    UICountdown _timer = null!;
    UIRankingBoard _board = null!;

    public override PopupID PopupID => PopupID.ForestLeagueLeaderBoard;

    protected override void OnUIInit() => _timer.Ended += OnBtnClose;

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        _timer.SetEnd(ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks));
        _board.SetInfo(ForestLeagueStandings.GetForestLeagueStandings(player));
    }

    protected override void OnUIPush()
    {
        if (!Global.Notes!.forestLeagueIsShownTooltip) StartRoutine(ProcessTellPrize());
        Global.ChangeNotes(notes =>
        {
            _board.Show(notes.forestLeagueLastPopupShownRanking, ref notes.forestLeagueOnceAnimation);
            (notes.forestLeagueLastPopupShownRanking, notes.forestLeagueIsShownTooltip) = (_board.MyRank, true);
        });
    }

    /// Once, to those who are new to the league.
    IEnumerator<Wait> ProcessTellPrize()
    {
        yield return Wait.Seconds(TellSeconds);
        _board.TellFirstPrize();
    }

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide);
}
