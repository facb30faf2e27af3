namespace Fernwick;

/// <summary>Shows when the next league begins, for players who have unlocked leagues but were never in one.</summary>
public sealed class UINextForestLeagueIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.ForestLeague) && !player.IsAbusingState() && !player.Contests.forestLeagueData.IsAttended()
            && ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Closed;

    protected override long GetEndTicks(PlayerView player) =>
        ContestManager.ToGameTicks(PlayerRecord.ContestData.GetNextForestLeagueStart(ContestManager.SyncedNow).Ticks);

    public override void OnBtn() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
}
