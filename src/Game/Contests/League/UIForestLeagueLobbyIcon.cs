namespace Fernwick;

public sealed class UIForestLeagueLobbyIcon : AUIContestIcon
{
    protected override bool IsOpen(PlayerView player) =>
        ForestLeagueStandings.GetForestLeagueStage(player) is ForestLeagueStage.Open or ForestLeagueStage.Running or ForestLeagueStage.Over;

    /// The end of the league, or of the time to enter one.
    protected override long GetEndTicks(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Over) return 0;
        PlayerRecord.AsyncMultiPlayData.GetForestLeagueContentsCycleTime(MultiPlayManager.SyncedNow, out _, out var end);
        return MultiPlayManager.ToGameTicks(player.multiPlayInfo.IsPlayingForestLeague()
            ? player.multiPlayInfo.forestLeagueData.leagueEndTimeTick : end.Ticks);
    }

    protected override int GetAlertCount(PlayerView player) =>
        ForestLeagueStandings.GetForestLeagueStage(player) is ForestLeagueStage.Over
            || ForestLeagueStandings.GetForestLeagueStage(player) is ForestLeagueStage.Open && !player.multiPlayInfo.forestLeagueData.IsAttended()
            ? 1 : 0;

    protected override int GetRank(PlayerView player) =>
        player.multiPlayInfo.IsPlayingForestLeague() && player.multiPlayInfo.IsForestLeagueClearFirstLevel()
            ? player.multiPlayInfo.CalculateForestLeagueRanking() : 0;

    public override void OnBtn() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
}
