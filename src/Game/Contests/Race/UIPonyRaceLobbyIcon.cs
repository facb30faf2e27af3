namespace Fernwick;

public sealed class UIPonyRaceLobbyIcon : AUIContestIcon
{
    protected override bool IsOpen(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Closed;

    /// A race that has begun has all the time that it needs.
    protected override long GetEndTicks(PlayerView player)
    {
        if (PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Open) return 0;
        PlayerRecord.ContestData.GetPonyRaceContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        return ContestManager.ToGameTicks(end.Ticks);
    }

    protected override float GetProgress(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? Math.Clamp((float)player.Contests.GetPonyRaceTotalClearCount() / ConstDataManager.I.Data.ponyRaceObjectiveCount, 0, 1) : -1;

    protected override int GetAlertCount(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Open or PonyRaceStage.Over ? 1 : 0;

    protected override int GetRank(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running && player.Contests.IsPonyRaceClearFirstLevel()
            ? player.Contests.CalculatePonyRaceRanking() : 0;

    public override void OnBtn() => World.Root.Find<PonyRaceStep>()?.OnBtn();
}
