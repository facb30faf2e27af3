namespace Fernwick;

/// The invented racers run a race of their own: when each of them takes which step is drawn at its start. They play when the player does, whether
/// that wins a level or loses one, and a little in between. All follows from the record: a look changes nothing, and each computer shows the same.
static class RaceRivals
{
    /// What it takes them to finish, in levels that the player plays: the first one so many, and each other one so many more than the one before.
    /// So a good player wins two or three races in four, and nearly always one of the prizes.
    static readonly (double Least, double Most)[] ways = [(6.3, 10.7), (0.8, 2.6), (2, 3.4), (0.4, 2)];

    /// Whoever has not won for so many races meets slower ones.
    const int RacesToEaseOff = 2;
    const double Ease = 1.5;

    /// A lost try gives them such a part of a level. More than so many at the same one cost nothing.
    public const int MostLostTries = 2;
    const double PartOfLostTry = 0.35;

    /// They win one or two levels quickly and need longer for the next, but nobody stops before the finish.
    static readonly (double Least, double Most) quickStep = (0.15, 0.5), slowStep = (1.6, 2.1);
    const double PartOfLongRuns = 0.33;

    /// Whoever leads by the same after so many wins sees nobody catch up with the first rival during the next level.
    const int MostAlike = 2;

    /// What they win during a level is seen while even a quick player is still at it.
    const double LatestMoment = 0.7;

    /// Nobody gets on by more at once.
    const int MostAtOnce = 2;

    /// While the player is away, they rest first, the longer the further they are ahead, and then a level takes them so long.
    const double HoursOfRest = 4, HoursForLevel = 44;

    /// For so many days nobody gets to the finish meanwhile, and then no more than leave a prize: the second one to whoever has few levels left.
    const int DaysBeforeFinish = 2, NearFinish = 3;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// So many levels the player has played.
    static double TimeOf(PlayerRecord.ContestData contests) =>
        contests.GetPonyRaceTotalClearCount() + PartOfLostTry * contests.ponyRaceData.lostTries;

    /// The player has just won a level or lost one. What they win during the next one is seen at its moment.
    public static void PlayOn(PlayerRecord record, bool hasWon)
    {
        var (race, time, now) = (record.contests.ponyRaceData, TimeOf(record.contests), GameTimeManager.UtcNow.Ticks);
        var racers = race.GetCompetitorList() ?? [];
        if (hasWon && racers.Count > 0)
        {
            var lead = record.contests.GetPonyRaceTotalClearCount() - racers.Max(static racer => racer.GetPonyRacePlayLevel());
            (race.lead, race.winsWithLead) = (lead, lead == race.lead ? race.winsWithLead + 1 : 1);
        }
        var left = Goal - record.contests.GetPonyRaceTotalClearCount();
        var isLast = hasWon && left == 1 && race.lead >= 0;
        if (isLast) racers.ForEach(racer => HoldBack(racer, now));
        var (isAlike, first) = (race.winsWithLead >= MostAlike, racers.Select(StepsOf).DefaultIfEmpty().Max());
        var mostAtOnce = left <= NearFinish ? 1 : MostAtOnce;
        foreach (var (place, (racer, steps)) in DrawFor(race, racers).Index())
        {
            if (!IsRunning(racer)) continue;
            // They don't all catch up with the first one, either.
            var (run, most) = (StepsOf(racer), isLast ? Goal - 1 : isAlike ? first - place : Goal);
            var won = Math.Min(Math.Min(steps.Count(step => step <= time + 1), most) - run, mostAtOnce);
            if (won > 0) racer.currentLevel += racer.GainLater(won, mostAtOnce, now, LatestMoment * Math.Clamp(steps[run + won - 1] - time, 0, 1));
        }
    }

    /// Whoever leads with one level left, or stands beside the first rival, wins the race by winning that at once: also against who would have been
    /// seen to arrive meanwhile.
    static void HoldBack(Competitor racer, long now)
    {
        if (!racer.IsFakeUser() || StepsOf(racer) < Goal || racer.GetGainToCome(now) == 0) return;
        racer.currentLevel--;
        racer.gainToCome--;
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

    static IEnumerable<(Competitor Racer, double[] Steps)> DrawFor(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var rng = new Rng(Portraits.HashOf($"race {race.accumulatedAttendedCount} {race.raceStartTicks} {race.startLevel}"));
        var way = race.racesWithoutVictory >= RacesToEaseOff ? Ease : 0;
        // Some are quick at the start, and never all of them.
        var place = rng.Range(0, ways.Length);
        var draw = Array.ConvertAll(ways, next =>
        {
            // The first one is mostly near to a good player.
            var luck = next == ways[0] ? (rng.Value + rng.Value) / 2 : rng.Value;
            return DrawSteps(rng, place++ % ways.Length, way += double.Lerp(next.Least, next.Most, luck));
        });
        return racers.Where(static racer => racer.IsFakeUser()).OrderBy(static racer => Portraits.HashOf(racer.GetID()))
            .Select((racer, i) => (racer, draw[i % draw.Length]));
    }

    /// When somebody takes which step who needs so long for all. They stand at the start until the player has won a level.
    static double[] DrawSteps(Rng rng, int quick, double way)
    {
        var (steps, sum) = (new double[Goal], 0.0);
        for (var i = 0; i < Goal; i++)
        {
            var (least, most) = quick > 0 ? quickStep : slowStep;
            quick = quick > 0 ? quick - 1 : rng.Value < PartOfLongRuns ? 2 : 1;
            steps[i] = sum += i == Goal - 1 ? 1 : double.Lerp(least, most, rng.Value);
        }
        return Array.ConvertAll(steps, step => 1 + step * (way - 1) / sum);
    }
}
