namespace Fernwick;

/// <summary>The standings of a player with stars. Shows how the place has changed since the last look.</summary>
public sealed class UIForestLeagueLeaderBoard : AUIForestLeagueTable
{
    public override PopupID PopupID => PopupID.ForestLeagueLeaderBoard;

    protected override void OnUIPush()
    {
        base.OnUIPush();
        Global.ChangeNotes(notes =>
        {
            // At the first look, the player climbs from the last place.
            if (notes.forestLeagueLastPopupShownRanking < 1) _board.ShowWay(ConstDataManager.I.Data.forestLeagueAttendUserCount);
            else _board.Show(notes.forestLeagueLastPopupShownRanking, ref notes.forestLeagueOnceAnimation);
            notes.forestLeagueLastPopupShownRanking = _board.MyRank;
        });
        StartRoutine(Global.ContestManager.ForestLeague.Follow(() => StartRoutine(ProcessGain())));
    }

    /// <summary>Called when a rival wins a star while this popup is open.</summary>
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
