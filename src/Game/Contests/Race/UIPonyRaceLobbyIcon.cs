namespace Fernwick;

public sealed class UIPonyRaceLobbyIcon : AUIContestIcon
{
    protected override bool IsOpen(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Closed;

    /// A race that has begun has all the time that it needs.
    protected override long GetEndTicks(PlayerView player)
    {
        if (PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Open) return 0;
        PlayerRecord.AsyncMultiPlayData.GetPonyRaceContentsCycleTime(MultiPlayManager.SyncedNow, out _, out var end);
        return MultiPlayManager.ToGameTicks(end.Ticks);
    }

    protected override float GetProgress(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? Math.Clamp((float)player.multiPlayInfo.GetPonyRaceTotalClearCount() / ConstDataManager.I.Data.ponyRaceObjectiveCount, 0, 1) : -1;

    protected override int GetAlertCount(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Open or PonyRaceStage.Over ? 1 : 0;

    protected override int GetRank(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running && player.multiPlayInfo.IsPonyRaceClearFirstLevel()
            ? player.multiPlayInfo.CalculatePonyRaceRanking() : 0;

    public override void OnBtn() => World.Root.Find<PonyRaceStep>()?.OnBtn();
}
