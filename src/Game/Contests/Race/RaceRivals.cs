namespace Fernwick;

/// The invented racers try a level for each that the player wins, and go on more slowly while the player is away. All follows from the record: a
/// look changes nothing, and each computer shows the same.
static class RaceRivals
{
    /// Nobody wins a level in less.
    const int SecondsForLevel = 50;

    /// Whoever loses a level gives the others time for a second try, now and then.
    const double SecondTry = 0.3;

    /// While the player is away they get no further ahead than one level, and one more for each day; the last one takes two days more.
    const int DaysBeforeFinish = 2;

    /// Rivals grow stronger with so many of the player's victories in a row.
    const int MostVictories = 4;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// From 0 to 4.
    static int TalentOf(Competitor racer) => (int)(Portraits.HashOf(racer.nickName) % 5);

    /// Who is ahead wins fewer, who is behind more, and all do against somebody who has won the last races.
    static double ChanceToWin(int talent, int ahead, int victories) =>
        0.3 + 0.1 * talent - 0.2 * ahead + 0.03 * Math.Min(victories, MostVictories);

    /// Away from the player, a level takes them so long, and half of it if they are behind.
    static double HoursForLevel(int talent, int ahead) => (28 - 4 * talent) * (ahead < 0 ? 0.5 : 1);

    /// The player has just won a level. Before the player only they arrive who stand one step before the finish when the player does, and nobody
    /// if the player has lost no level on the way. A prize always stays.
    public static void PlayOn(PlayerRecord record)
    {
        var (race, steps) = (record.contests.ponyRaceData, record.contests.GetPonyRaceTotalClearCount());
        var hasLost = record.GetUserPlayData(LevelCategory.MAIN).winStreakCount < race.currentLevel - race.startLevel;
        var racers = race.GetCompetitorList() ?? [];
        foreach (var (i, racer) in racers.Index())
        {
            var sinceLast = race.lastUpdateTicks - racer.lastUpdateTicks;
            if (racer.IsFakeUser()) racer.fakeTargetLevel = steps;
            if (!IsRunning(racer) || sinceLast is >= 0 and < SecondsForLevel * TimeSpan.TicksPerSecond) continue;
            var luck = new Rng(Portraits.HashOf($"{racer.nickName} {race.startLevel} {steps}"));
            var canArrive = steps >= Goal || hasLost && steps == Goal - 1 && racer.GetPonyRacePlayLevel() == steps && IsPrizeLeft(racers);
            for (var tries = hasLost && luck.Value < SecondTry ? 2 : 1; tries > 0; tries--)
            {
                var run = racer.GetPonyRacePlayLevel();
                // Of equals, the player was there first.
                if (run < (canArrive ? Goal : Goal - 1) && luck.Value < ChanceToWin(TalentOf(racer), run - steps, race.winnersStreak))
                    Win(racer, race.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
            }
        }
    }

    /// What the time since the player's last win has brought them, one after the other.
    public static void Rest(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        while (FindNext() is (var time, { } racer) && time <= now) Win(racer, time);

        (long Time, Competitor? Racer) FindNext() => racers
            .Where(racer => IsRunning(racer) && (racer.GetPonyRacePlayLevel() < Goal - 1 || IsPrizeLeft(racers)))
            .Select(racer => (TimeOfNext(racer), (Competitor?)racer)).OrderBy(static next => next.Item1).FirstOrDefault();

        long TimeOfNext(Competitor racer)
        {
            var run = racer.GetPonyRacePlayLevel();
            var (ahead, last) = (run - racer.fakeTargetLevel, Math.Max(racer.lastUpdateTicks, race.lastUpdateTicks));
            return Math.Max(last + (long)(HoursForLevel(TalentOf(racer), ahead) * TimeSpan.TicksPerHour),
                race.lastUpdateTicks + (ahead + (run == Goal - 1 ? DaysBeforeFinish : 0)) * TimeSpan.TicksPerDay);
        }
    }

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && !racer.IsOverLevelPonyRace();

    static bool IsPrizeLeft(List<Competitor> racers) =>
        racers.Count(static racer => racer.IsOverLevelPonyRace()) < ConstDataManager.I.Data.ponyRaceTargetRanking - 1;

    static void Win(Competitor racer, long time) => (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);
}
