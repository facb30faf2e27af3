namespace Fernwick;

/// The invented racers run a race of their own, each with a temper that one recognises after some levels: they get on while the player plays, whether
/// that wins a level or loses one, and a little in between. All follows from the record: a look changes nothing, and each computer shows the same.
static class RaceRivals
{
    /// One sets off fast and tires, one keeps a steady pace, one dawdles and then comes from behind, and one is always near.
    enum Temper { Hasty, Steady, Dreamy, Close }

    /// What it takes them to finish, in levels that the player plays: the strongest one so many, and each other one so many more than the one before.
    static readonly (double Least, double Most)[] ways = [(5.75, 7.1), (0.35, 1.3), (0.25, 0.7), (0.25, 0.7)];

    /// So much less for each step of the company.
    const double WayOfCompany = 0.08;

    /// Whoever has not won for so many races meets slower ones.
    const int RacesToEaseOff = 2;
    const double Ease = 0.9;

    /// A level takes nobody less, so nobody wins more than two while the player plays one.
    const double Quickest = 0.5;
    const int MostAtOnce = 2;

    /// The hasty one and the dreamy one are quick for so many levels: at the beginning or at the end. Then the hasty one needs a rest.
    static readonly (int Least, int Most) quickLevels = (2, 3);
    const int TiredLevels = 1;
    const double Tired = 3;

    /// In one race of so many the hasty one lets the first level pass.
    const int RacesForLateStart = 3;

    /// The one who is always near wins two levels more quickly and two more slowly in turn.
    const double Swing = 0.45;

    /// A lost try gives them such a part of a level. More than so many at the same one cost nothing.
    public const int MostLostTries = 2;
    const double PartOfLostTry = 0.25;

    /// Who only looks on sees one of them set off again, after a minute or later.
    static readonly (double Least, double Most) moments = (0.5, 0.9);

    /// While the player is away, they rest first, the longer the further they are ahead, and then a level takes them so long.
    const double HoursOfRest = 4, HoursForLevel = 44;

    /// For so many days nobody gets to the finish meanwhile, and then no more than leave a prize: the second one to whoever has few levels left.
    const int DaysBeforeFinish = 2, NearFinish = 2;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// So many levels the player has played.
    static double TimeOf(PlayerRecord.ContestData contests) =>
        contests.GetPonyRaceTotalClearCount() + PartOfLostTry * contests.ponyRaceData.lostTries;

    /// The player has just entered the race, or won a level or lost one. Whoever has got to the finish meanwhile was there first. They never get on
    /// all together: the last one waits for the next level.
    public static void PlayOn(PlayerRecord record, bool hasWon)
    {
        var (race, time, now) = (record.contests.ponyRaceData, TimeOf(record.contests), GameTimeManager.UtcNow.Ticks);
        var isOver = record.contests.IsOverLevelPonyRace();
        if (isOver && !(hasWon && record.contests.GetPonyRaceTotalClearCount() == Goal)) return;
        var running = DrawFor(race, race.GetCompetitorList() ?? []).Where(static item => IsRunning(item.Racer)).ToList();
        var due = running.FindAll(item => item.Racer.gainToCome < MostAtOnce && TimeOfNext(item) <= time);
        if (running.Count == ways.Length && running.TrueForAll(item => item.Racer.gainToCome > 0 || due.Contains(item)))
            // None in a save of before, where all of them had gained something.
            due.Remove(due.Where(static item => item.Racer.gainToCome == 0).OrderBy(TimeOfNext).LastOrDefault());
        foreach (var (racer, steps) in due)
        {
            var won = Math.Min(steps.Count(step => step <= time) - StepsOf(racer), MostAtOnce - racer.gainToCome);
            racer.currentLevel += won;
            racer.lastUpdateTicks = StepsOf(racer) < Goal ? now : now - 1 - (long)((time - steps[^1]) * TimeSpan.TicksPerSecond);
        }
        foreach (var (racer, _) in running)
            (racer.gainToCome, racer.gainComesTicks) = (0, Math.Min(racer.gainComesTicks, StepsOf(racer) < Goal ? now : racer.lastUpdateTicks));

        if (isOver) return;
        var next = running.Where(item => StepsOf(item.Racer) < Goal - 1 && TimeOfNext(item) <= time + 1).OrderBy(TimeOfNext).FirstOrDefault();
        next.Racer?.GainLater(now, double.Lerp(moments.Least, moments.Most, Math.Clamp(TimeOfNext(next) - time, 0, 1)));

        static double TimeOfNext((Competitor Racer, double[] Steps) item) => item.Steps[StepsOf(item.Racer)];
    }

    /// What the time since the player's last win has brought them, one after the other.
    public static void UpdatePonyRaceFakeUserData(PlayerRecord record, List<Competitor> racers)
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
                + HoursForLevel * Math.Max(0, steps[StepsOf(racer)] - time)) * TimeSpan.TicksPerHour);
        }

        // However long that is, they don't wait for the player side by side.
        static int MostOf(int place) => Math.Min(Goal - 1, Goal - place);
        static void MoveOn(Competitor racer, long time) => (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);
    }

    /// Also what is still to come.
    static int StepsOf(Competitor racer) => racer.currentLevel - racer.startLevel;

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && StepsOf(racer) < Goal;

    /// The strongest first. That one never has the same temper in two races running.
    static IEnumerable<(Competitor Racer, double[] Steps)> DrawFor(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var rng = new Rng(Portraits.HashOf($"race {race.accumulatedAttendedCount} {race.raceStartTicks} {race.startLevel}"));
        var strongest = (Temper)(2 * rng.Range(0, 2) + race.accumulatedAttendedCount % 2);
        var others = Enum.GetValues<Temper>().Where(temper => temper != strongest).ToList();
        rng.Shuffle(others);
        var way = (race.racesWithoutVictory >= RacesToEaseOff ? Ease : 0) - WayOfCompany * race.company;
        double[][] draw = [.. others.Prepend(strongest).Zip(ways, (temper, next) =>
            DrawSteps(rng, temper, way += double.Lerp(next.Least, next.Most, rng.Value)))];
        return racers.Where(static racer => racer.IsFakeUser()).OrderBy(static racer => Portraits.HashOf(racer.GetID()))
            .Select((racer, i) => (racer, draw[i % draw.Length]));
    }

    /// When somebody takes which step who needs so long for all.
    static double[] DrawSteps(Rng rng, Temper temper, double way)
    {
        var (quick, turn) = (rng.Range(quickLevels.Least, quickLevels.Most + 1), rng.Range(0, 4));
        var start = temper == Temper.Hasty && rng.Range(0, RacesForLateStart) == 0 ? 1.0 : 0;
        // What each level takes beside the others. The quick ones take nothing of the rest.
        double[] parts = [.. Enumerable.Range(0, Goal).Select(i => temper switch
        {
            Temper.Hasty => i < quick ? 0 : i < quick + TiredLevels ? Tired : 1,
            Temper.Dreamy => i < Goal - quick ? 1 : 0,
            Temper.Close => (i + turn) % 4 < 2 ? 1 - Swing : 1 + Swing,
            _ => 1,
        })];
        var part = (way - start - Quickest * parts.Count(static part => part == 0)) / parts.Sum();
        return [.. parts.Select(next => start += Math.Max(Quickest, next * part))];
    }
}
