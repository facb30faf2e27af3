namespace Fernwick;

/// The player takes part, and has nothing won yet: there is no table to look at, but a level to play.
public sealed class UIForestLeaguePlay : APopup
{
    UICountdown _timer = null!;

    public override PopupID PopupID => PopupID.ForestLeaguePlay;

    protected override void OnUIInit() => _timer.Ended += OnBtnClose;
    protected override void OnUISetInfo() => _timer.SetEnd(ContestManager.ToGameTicks(Global.Player!.Contests.forestLeagueData.leagueEndTicks));

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);
    void OnBtnInfo() => PopupManager.I.Push(PopupID.ForestLeagueGuide);
}
