namespace Fernwick;

/// How the league stands, and the way to the next level.
public abstract class AUIForestLeagueTable : APopup
{
    /// The bubble with the first prize lies over the places above this one. Whoever stands there sees it at a touch.
    const int BestRankForBubble = 7;

    UICountdown _timer = null!;
    protected UIRankingBoard _board = null!;
    UILeagueStreak _streak = null!;

    protected override void OnUIInit() => _timer.Ended += OnBtnClose;

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        _timer.SetEnd(ContestManager.ToGameTicks(player.Contests.forestLeagueData.leagueEndTicks));
        _streak.SetInfo();
        _board.SetInfo(ForestLeagueStandings.GetForestLeagueStandings(player));
    }

    protected override void OnUIPush()
    {
        if (Global.Notes!.forestLeagueIsShownTooltip || _board.MyRank < BestRankForBubble) return;
        Global.ChangeNotes(static notes => notes.forestLeagueIsShownTooltip = true);
        _board.TellFirstPrize();
    }

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide);
}
