namespace Fernwick;

/// The invented racers go on with each level that the player wins, each at a pace of its own, and more slowly while the player is away. All follows
/// from the record: a look changes nothing, and each computer shows the same.
static class RaceRivals
{
    /// Levels for each that the player wins, in the first half of the player's way and in the second: one is ahead early, one comes from behind, one
    /// keeps close, and one dawdles.
    static readonly (double Early, double Late)[] paces = [(1.2, 0.7), (0.5, 1.3), (0.85, 0.85), (0.5, 0.5)];

    /// Away from the player, a level takes them so long at a pace of 1.
    const double HoursForLevel = 14;

    /// While the player is away they get no further ahead than one level, and one more for each day; the last one takes two days more.
    const int DaysBeforeFinish = 2;

    /// Rivals grow stronger with so many of the player's victories in a row, each by so much.
    const int MostVictories = 4;
    const double PaceForVictory = 0.015;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// No two have the same: their names say who has which.
    static double PaceOf(Competitor racer, List<Competitor> racers)
    {
        var place = racers.Count(other => Portraits.HashOf(other.nickName) < Portraits.HashOf(racer.nickName));
        var (early, late) = paces[place % paces.Length];
        return racer.fakeTargetLevel > Goal / 2 ? late : early;
    }

    /// The player has just won a level. Before the player only they arrive who stand one step before the finish when the player does, and nobody
    /// if the player has lost no level on the way. A prize always stays.
    public static void PlayOn(PlayerRecord record)
    {
        var (race, steps) = (record.contests.ponyRaceData, record.contests.GetPonyRaceTotalClearCount());
        var hasLost = record.GetUserPlayData(LevelCategory.MAIN).winStreakCount < race.currentLevel - race.startLevel;
        var racers = race.GetCompetitorList() ?? [];
        foreach (var (i, racer) in racers.Index())
        {
            if (racer.IsFakeUser()) racer.fakeTargetLevel = steps;
            if (!IsRunning(racer) || racer.HasJustWon(race.lastUpdateTicks)) continue;
            var run = racer.GetPonyRacePlayLevel();
            var canArrive = hasLost && steps == Goal - 1 && run == steps && IsPrizeLeft(racers);
            var pace = PaceOf(racer, racers) + PaceForVictory * Math.Min(race.winnersStreak, MostVictories);
            var luck = Competitors.LuckOf($"{racer.nickName} {race.startLevel} {steps}");
            var won = Math.Min((int)(pace + luck), (canArrive ? Goal : Goal - 1) - run);
            // Of equals, the player was there first.
            if (won > 0) Win(racer, won, race.lastUpdateTicks + (i + 1) * TimeSpan.TicksPerSecond);
        }
    }

    /// What the time since the player's last win has brought them, one after the other.
    public static void Rest(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        while (FindNext() is (var time, { } racer) && time <= now) Win(racer, 1, time);

        (long Time, Competitor? Racer) FindNext() => racers
            .Where(racer => IsRunning(racer) && (racer.GetPonyRacePlayLevel() < Goal - 1 || IsPrizeLeft(racers)))
            .Select(racer => (TimeOfNext(racer), (Competitor?)racer)).OrderBy(static next => next.Item1).FirstOrDefault();

        long TimeOfNext(Competitor racer)
        {
            var run = racer.GetPonyRacePlayLevel();
            var (ahead, last) = (run - racer.fakeTargetLevel, Math.Max(racer.lastUpdateTicks, race.lastUpdateTicks));
            return Math.Max(last + (long)(HoursForLevel / PaceOf(racer, racers) * TimeSpan.TicksPerHour),
                race.lastUpdateTicks + (ahead + (run == Goal - 1 ? DaysBeforeFinish : 0)) * TimeSpan.TicksPerDay);
        }
    }

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && !racer.IsOverLevelPonyRace();

    static bool IsPrizeLeft(List<Competitor> racers) =>
        racers.Count(static racer => racer.IsOverLevelPonyRace()) < ConstDataManager.I.Data.ponyRaceTargetRanking - 1;

    static void Win(Competitor racer, int levels, long time) =>
        (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + levels, time);
}
