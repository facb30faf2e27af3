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

    /// Whom the player runs against, once another pony has moved since the track was last seen.
    public override State? MeanwhileOf(PlayerView player) =>
        IsAhead(player) && Of(player) is { } state && PonyRaceStandings.GetPonyRacers(player).Exists(HasRun)
            ? state with { News = Ahead, Words = PonyRaceStandings.DescribeNext(player)!.Value.Text } : null;

    static bool HasRun(PonyRacer racer) => !racer.IsMe
        && Global.Notes!.ponyRaceRecordList.Find(seen => seen.deviceID == racer.ID) is { } seen && seen.lastLevel < racer.Steps;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
