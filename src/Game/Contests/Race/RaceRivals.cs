namespace Fernwick;

/// The invented racers run a race of their own, each at a steady pace that is drawn at its start and can be read on the track: so many levels while the
/// player plays one, whether that wins it or loses it, and a little in between. All follows from the record: a look changes nothing, and each computer
/// shows the same.
static class RaceRivals
{
    /// What it takes them to finish, in levels that the player plays: the first one so many, and each other one so many more than the one before.
    static readonly (double Least, double Most)[] ways = [(9.2, 13.2), (0.6, 1.8), (0.8, 2), (1, 2.5)];

    /// So much less for each step of the company.
    const double WayOfCompany = 0.6;

    /// Whoever has not won for so many races meets slower ones.
    const int RacesToEaseOff = 2;
    const double Ease = 1.5;

    /// They set off while the player plays the first level, and win no more than one during each.
    const double LatestStart = 0.9;

    /// A lost try gives them such a part of a level. More than so many at the same one cost nothing.
    public const int MostLostTries = 2;
    const double PartOfLostTry = 0.35;

    /// What they win during a level is seen while even a quick player is still at it.
    const double LatestMoment = 0.7;

    /// While the player is away, they rest first, the longer the further they are ahead, and then a level takes them so long.
    const double HoursOfRest = 4, HoursForLevel = 44;

    /// For so many days nobody gets to the finish meanwhile, and then no more than leave a prize: the second one to whoever has few levels left.
    const int DaysBeforeFinish = 2, NearFinish = 3;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// So many levels the player has played.
    static double TimeOf(PlayerRecord.ContestData contests) =>
        contests.GetPonyRaceTotalClearCount() + PartOfLostTry * contests.ponyRaceData.lostTries;

    /// The player has just entered the race, or won a level or lost one. What they win during the next one is seen at its moment, by the next win at the
    /// latest. They never get on all together: one of the last waits for the next level.
    public static void PlayOn(PlayerRecord record, bool hasWon)
    {
        var (race, time, now) = (record.contests.ponyRaceData, TimeOf(record.contests), GameTimeManager.UtcNow.Ticks);
        if (record.contests.IsOverLevelPonyRace()) return;
        var running = DrawFor(race, race.GetCompetitorList() ?? []).Where(static item => IsRunning(item.Racer)).ToList();
        if (hasWon) foreach (var (racer, _) in running) racer.gainComesTicks = Math.Min(racer.gainComesTicks, now);
        var due = running.FindAll(item => item.Steps[StepsOf(item.Racer)] <= time + 1)
            .OrderBy(item => item.Steps[StepsOf(item.Racer)] > time - 1);
        foreach (var (place, (racer, steps)) in due.Take(ways.Length - 1).Index())
        {
            var moment = steps[StepsOf(racer)] - time;
            racer.currentLevel += racer.GainLater(1, 1, now, LatestMoment * (moment > 0 ? moment : (place + 1.0) / ways.Length));
        }
    }

    /// What the time since the player's last win has brought them, one after the other.
    public static void Rest(PlayerRecord record, List<Competitor> racers)
    {
        var (race, now, time) = (record.contests.ponyRaceData, GameTimeManager.UtcNow.Ticks, TimeOf(record.contests));
        var running = DrawFor(race, racers).Index().Where(static item => IsRunning(item.Item.Racer)).ToList();
        foreach (var (place, (racer, steps)) in running)
            while (StepsOf(racer) < MostOf(place) && TimeOfNext(racer, steps) is var next && next <= now) MoveOn(racer, next);

        var isNear = record.contests.GetPonyRaceTotalClearCount() >= Goal - NearFinish;
        var left = ConstDataManager.I.Data.ponyRaceTargetRanking - (isNear ? 2 : 1)
            - racers.Count(static racer => racer.IsOverLevelPonyRace() || racer.IsFakeUser() && StepsOf(racer) >= Goal);
        foreach (var (_, (racer, steps)) in running.Where(static item => StepsOf(item.Item.Racer) == Goal - 1).Take(left))
            if (Math.Max(TimeOfNext(racer, steps), race.lastUpdateTicks + DaysBeforeFinish * TimeSpan.TicksPerDay) is var next && next <= now)
                MoveOn(racer, next);

        long TimeOfNext(Competitor racer, double[] steps)
        {
            var ahead = Math.Max(0, StepsOf(racer) - record.contests.GetPonyRaceTotalClearCount());
            return race.lastUpdateTicks + (long)((HoursOfRest * (1 + ahead)
                + HoursForLevel * Math.Max(0, steps[StepsOf(racer)] - time - 1)) * TimeSpan.TicksPerHour);
        }

        // However long that is, they don't wait for the player side by side.
        static int MostOf(int place) => Math.Min(Goal - 1, Goal - place);
        static void MoveOn(Competitor racer, long time) => (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);
    }

    /// Also what is still to come.
    static int StepsOf(Competitor racer) => racer.currentLevel - racer.startLevel;

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && StepsOf(racer) < Goal;

    /// The fastest first.
    static IEnumerable<(Competitor Racer, double[] Steps)> DrawFor(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var rng = new Rng(Portraits.HashOf($"race {race.accumulatedAttendedCount} {race.raceStartTicks} {race.startLevel}"));
        var way = (race.racesWithoutVictory >= RacesToEaseOff ? Ease : 0) - WayOfCompany * race.company;
        var draw = Array.ConvertAll(ways, next => DrawSteps(rng, way += double.Lerp(next.Least, next.Most, rng.Value)));
        return racers.Where(static racer => racer.IsFakeUser()).OrderBy(static racer => Portraits.HashOf(racer.GetID()))
            .Select((racer, i) => (racer, draw[i % draw.Length]));
    }

    /// When somebody takes which step who needs so long for all.
    static double[] DrawSteps(Rng rng, double way)
    {
        var first = Math.Clamp(way - (Goal - 1), 0.05, LatestStart * rng.Value + 0.05);
        var step = Math.Max(1, (way - first) / (Goal - 1));
        return [.. Enumerable.Range(0, Goal).Select(i => first + i * step)];
    }
}
