namespace Fernwick;

/// How far the player's pony has run.
public sealed class PonyRaceProgress : ALevelProgress
{
    /// It runs with the main levels and the rounds of the arena.
    public override bool IsFor(int levelCategoryID) => levelCategoryID != LevelCategory.GRANDCARNIVAL;

    public override State? Of(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? new(Math.Min(player.Contests.GetPonyRaceTotalClearCount(), Goal), Goal, Picture.Get("icons/pony_race"),
            Rank: RankOf(player.Contests)) : null;

    /// Before its first win it stands behind all others.
    static int RankOf(PlayerRecord.ContestData contests) => contests.IsPonyRaceClearFirstLevel()
        ? contests.CalculatePonyRaceRanking() : 1 + (contests.ponyRaceData.GetCompetitorList()?.Count ?? 0);

    public override bool IsAhead(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
