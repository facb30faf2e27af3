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

    static void UpdatePonyRaceFakeUserData(List<Competitor> racers)
    {
        var steps = Contests.GetPonyRaceTotalClearCount();
        foreach (var racer in Advance(racers, TargetLevel))
            racer.currentLevel = Math.Max(racer.currentLevel, racer.startLevel + DrawShareOf(steps));
    }
}
