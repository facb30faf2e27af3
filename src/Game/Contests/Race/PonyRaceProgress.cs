namespace Fernwick;

/// <summary>The player's progress in the race, as shown around a level.</summary>
public sealed class PonyRaceProgress : ALevelProgress
{
    /// <summary>Main levels and arena rounds count for the race, carnival levels don't.</summary>
    public override bool IsFor(int levelCategoryID) => levelCategoryID != LevelCategory.GrandCarnival;

    public override State? Of(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) is PonyRaceStage.Running or PonyRaceStage.Over
        ? new(Math.Min(player.Contests.GetPonyRaceTotalClearCount(), Goal), Goal, Picture.Get("icons/pony_race"),
            Rank: PonyRaceStandings.GetPonyRacers(player).Find(static racer => racer.IsMe)!.Rank) : null;

    public override bool IsAhead(PlayerView player) => PonyRaceStandings.GetPonyRaceStage(player) == PonyRaceStage.Running;

    /// <summary>Names the rival to watch if any rival has won a level since the player last saw the track; otherwise null.</summary>
    public override State? FindNewsSinceVisit(PlayerView player) =>
        IsAhead(player) && Of(player) is { } state && PonyRaceStandings.GetPonyRacers(player).Exists(HasRun)
            ? state with { News = GoalTextID, Words = PonyRaceStandings.DescribeNext(player)!.Value.Text } : null;

    static bool HasRun(PonyRacer racer) => !racer.IsMe
        && Global.Notes!.ponyRaceRecordList.Find(seen => seen.deviceID == racer.ID) is { } seen && seen.lastLevel < racer.Steps;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;
}
