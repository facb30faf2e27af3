namespace Fernwick;

public sealed class UIForestLeagueLobbyIcon : AUIContestIcon
{
    UIMissionBubble _news = null!;

    protected override bool IsOpen(PlayerView player) =>
        ForestLeagueStandings.GetForestLeagueStage(player) is ForestLeagueStage.Open or ForestLeagueStage.Running or ForestLeagueStage.Over;

    /// <summary>Returns the end of the player's league, or else of the league that can be entered.</summary>
    protected override long GetEndTicks(PlayerView player)
    {
        if (ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Over) return 0;
        PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        return ContestManager.ToGameTicks(player.Contests.IsPlayingForestLeague()
            ? player.Contests.forestLeagueData.leagueEndTicks : end.Ticks);
    }

    protected override bool Invites(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) switch
    {
        ForestLeagueStage.Open => !player.Contests.forestLeagueData.IsAttended(),
        var stage => stage == ForestLeagueStage.Over,
    };

    protected override string GetCaption(PlayerView player) =>
        ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Over ? StringDataManager.I.GetString("common.time_finished") : "";

    protected override Picture? GetPrize(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Over
        ? ForestLeagueStandings.GetForestLeagueStandings(player).Find(static row => row.IsMe)!.Prize : null;

    protected override int GetRank(PlayerView player) =>
        ForestLeagueProgress.IsKnown(player) && player.Contests.IsPlayingForestLeague() && player.Contests.IsForestLeagueClearFirstLevel()
            ? player.Contests.CalculateForestLeagueRanking() : 0;

    /// <summary>Opens a bubble that tells who has passed the player. Its button leads to the next level.</summary>
    public void Tell(Picture rival, string words) => _news.Tell(rival, "", words);

    void OnBtnCatchUp()
    {
        _news.Node.Active = false;
        LobbyState.I.GoToLevel!();
    }

    public override void OnBtn() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
}
