namespace Fernwick;

/// Racers who are no players.
public sealed partial class PonyRaceMatching
{
    /// Up to the least number of a race.
    static void FillPonyRaceUserData(List<Competitor> racers)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        var missing = Math.Min(Constants.ponyRaceParticipationMin - 1 - racers.Count, names.Count);
        for (var i = 1; i <= missing; i++)
        {
            var racer = MakeFakeUser(names.PopRandom(), Player.Level, i);
            racer.fakeTargetLevel = TargetLevel;
            racers.Add(racer);
        }
    }

    /// The player's own level, with the rounds of the arena since the race began.
    static int TargetLevel => Player.Level + Contests.totalAllStarArenaPlayCount - Contests.ponyRaceData.startedArenaPlayCount;

    /// Nobody runs out of sight, nor comes from far behind within a few levels.
    const int MostAhead = 2, MostAtOnce = 3;

    /// Nobody arrives out of the blue: they wait one step before the finish, and who stood there before the player did may arrive first. But
    /// nobody is beaten who has lost no level on the way.
    static void UpdatePonyRaceFakeUserData(List<Competitor> racers)
    {
        var (steps, goal) = (Contests.GetPonyRaceTotalClearCount(), Constants.ponyRaceObjectiveCount);
        foreach (var racer in Advance(racers, TargetLevel))
        {
            var run = racer.GetPonyRacePlayLevel();
            var canArrive = steps >= goal || steps == goal - 1 && run == goal - 1 && HasLostOnTheWay;
            var most = Math.Min(Math.Min(steps + MostAhead, run + MostAtOnce), canArrive ? goal : goal - 1);
            racer.currentLevel = Math.Max(racer.currentLevel, racer.startLevel + Math.Min(DrawShareOf(steps), most));
        }
    }

    static bool HasLostOnTheWay =>
        Player.GetUserPlayData(LevelCategory.MAIN).winStreakCount < Contests.ponyRaceData.currentLevel - Contests.ponyRaceData.startLevel;
}
