namespace Fernwick;

/// <summary>The standings of the league, with a button for the next level.</summary>
public abstract class AUIForestLeagueTable : APopup
{
    UICountdown _timer = null!;
    protected UIRankingBoard _board = null!;
    UIForestLeagueStreak _streak = null!;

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
        if (Global.Notes!.forestLeagueIsShownTooltip) return;
        Global.ChangeNotes(static notes => notes.forestLeagueIsShownTooltip = true);
        _board.TellFirstPrize();
    }

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide);
}
