namespace Fernwick;

/// How the league stands. Since the last look the player may have climbed.
public sealed class UIForestLeagueLeaderBoard : APopup
{
    UICountdown _timer = null!;
    UIRankingBoard _board = null!;

    public override PopupID PopupID => PopupID.ForestLeagueLeaderBoard;

    protected override void OnUISetInfo()
    {
        var player = Global.ServerUserInfo!;
        _timer.SetEnd(MultiPlayManager.ToGameTicks(player.multiPlayInfo.forestLeagueInfo.leagueEndTimeTick));
        _board.SetInfo(MainAssetCommon.GetForestLeagueStandings(player));
    }

    protected override void OnUIPush()
    {
        var seen = Global.UserInfo!.forestLeagueLastPopupShownRanking;
        _board.Show(seen);
        Global.ChangeUserInfo(user => user.forestLeagueLastPopupShownRanking = _board.MyRank);
    }

    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide, hidePrev: false);
}
