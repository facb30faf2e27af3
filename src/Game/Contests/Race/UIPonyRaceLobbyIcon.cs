namespace Fernwick;

public sealed class UIPonyRaceLobbyIcon : AUIContestIcon
{
    /// <summary>Victories in a row. Hidden while the icon shows a prize or a missing connection.</summary>
    Text _streak = null!;

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        var streak = player.Contests.ponyRaceData.winnersStreak;
        _streak.Node.Parent!.Active = streak > 0 && GetAlertCount(player) == 0 && !ContestManager.IsOffline;
        _streak.SetNumber(streak);
    }

    protected override string GetCaption(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) switch
    {
        PonyRaceStage.Running => StringDataManager.I.GetString("common.competition.icon_ongoing"),
        PonyRaceStage.Over => StringDataManager.I.GetString("common.time_finished"),
        _ => "",
    };

    /// <summary>Returns the chest that the player has won. It replaces the pony on the icon.</summary>
    protected override Picture? GetPrize(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Over && player.Contests.CalculatePonyRaceRanking() is var rank
            && DataManager.I.GetPonyRaceBaseRewardData(rank) is not null ? RankingRow.PrizeOf(rank - 1).Picture : null;

    protected override bool IsOpen(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Closed;

    /// <summary>Returns the end of the invitation. A race that has begun has no time limit.</summary>
    protected override long GetEndTicks(PlayerView player)
    {
        if (PonyRaceStandings.GetPonyRaceStage(player) != PonyRaceStage.Open) return 0;
        PlayerRecord.ContestData.GetPonyRaceContentsCycleTime(ContestManager.SyncedNow, out _, out var end);
        return ContestManager.ToGameTicks(end.Ticks);
    }

    protected override float GetProgress(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? Math.Clamp((float)player.Contests.GetPonyRaceTotalClearCount() / ConstDataManager.I.Data.ponyRaceObjectiveCount, 0, 1) : -1;

    protected override bool Invites(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Open or PonyRaceStage.Over;

    protected override int GetRank(PlayerView player) =>
        PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running && player.Contests.IsPonyRaceClearFirstLevel()
            ? player.Contests.CalculatePonyRaceRanking() : 0;

    public override void OnBtn() => World.Root.Find<PonyRaceStep>()?.OnBtn();
}
