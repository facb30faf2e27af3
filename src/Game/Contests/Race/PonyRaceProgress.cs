namespace Fernwick;

/// How far the player's pony has run.
public sealed class PonyRaceProgress : ALevelProgress
{
    /// It runs with the main levels and the rounds of the arena.
    public override bool IsFor(int levelCategoryID) => levelCategoryID != LevelCategory.GRANDCARNIVAL;

    public override State? Of(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? new(Math.Min(player.Contests.GetPonyRaceTotalClearCount(), Goal), Goal, Picture.Get("icons/pony_race"),
            Rank: PonyRaceStandings.GetPonyRacers(player).Find(static racer => racer.IsMe)!.Rank) : null;

    public override bool IsAhead(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
