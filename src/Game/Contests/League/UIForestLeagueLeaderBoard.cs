namespace Fernwick;

/// Since the last look the player may have climbed.
public sealed class UIForestLeagueLeaderBoard : AUIForestLeagueTable
{
    public override PopupID PopupID => PopupID.ForestLeagueLeaderBoard;

    protected override void OnUIPush()
    {
        base.OnUIPush();
        Global.ChangeNotes(notes =>
        {
            // Who takes part begins behind all others.
            if (notes.forestLeagueLastPopupShownRanking < 1) _board.ShowWay(ConstDataManager.I.Data.forestLeagueAttendUserCount);
            else _board.Show(notes.forestLeagueLastPopupShownRanking, ref notes.forestLeagueOnceAnimation);
            notes.forestLeagueLastPopupShownRanking = _board.MyRank;
        });
        StartRoutine(Global.ContestManager.ForestLeague.Follow(() => StartRoutine(ProcessGain())));
    }

    /// One of the others has got on before the player's eyes.
    IEnumerator<Wait> ProcessGain()
    {
        while (_board.IsRankChanging) yield return Wait.NextFrame;
        var seenRank = _board.MyRank;
        _board.SetInfo(ForestLeagueStandings.GetForestLeagueStandings(Global.Player!));
        if (_board.MyRank == seenRank) yield break;
        _board.ShowWay(seenRank);
        Global.ChangeNotes(notes => notes.forestLeagueLastPopupShownRanking = _board.MyRank);
    }
}
