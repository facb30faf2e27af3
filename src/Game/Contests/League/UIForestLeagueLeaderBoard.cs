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
    }
}
