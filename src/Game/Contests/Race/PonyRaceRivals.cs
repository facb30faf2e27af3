namespace Fernwick;

/// <summary>Moves the invented racers. They win levels while the player plays, whether the player wins or loses, and a few while the player is away.
/// Everything follows from the record: so each computer shows the same race, and looking at the race changes nothing.</summary>
static class PonyRaceRivals
{
    /// <summary>Hasty starts fast and then tires, Steady keeps one pace, Dreamy is fast at the end,
    /// and Close runs two fast levels and two slow ones in turn.</summary>
    enum Temper { Hasty, Steady, Dreamy, Close }

    /// <summary>Levels the player plays until a rival finishes: the range for the strongest, then what each next one needs on top.</summary>
    static readonly (double Least, double Most)[] _levelsToFinish = [(5.75, 7.1), (0.35, 1.3), (0.25, 0.7), (0.25, 0.7)];

    /// <summary>Levels by which all rivals finish earlier for each step of `RivalStrength`.</summary>
    const double StrengthBonus = 0.08;

    /// <summary>`RacesToSlowDown`: races without a victory after which the rivals are slower.
    /// `SlowDown`: levels by which they then finish later.</summary>
    const int RacesToSlowDown = 2;
    const double SlowDown = 0.9;

    /// <summary>Shortest time in which a rival wins a level, in levels that the player plays.
    /// `MostAtOnce`: most levels that a rival wins during one of the player's.</summary>
    const double FastestLevel = 0.5;
    const int MostAtOnce = 2;

    /// <summary>Levels that a hasty rival runs fast at the beginning, and a dreamy one at the end (see `Temper`). A hasty rival is tired for the next
    /// `TiredLevels`: each takes `TiredFactor` times as long as usual.</summary>
    static readonly (int Least, int Most) _quickLevels = (2, 3);
    const int TiredLevels = 1;
    const double TiredFactor = 3;

    /// <summary>A hasty rival (see `Temper`) starts one level late in one of this many races, on average.</summary>
    const int RacesForLateStart = 3;

    /// <summary>Part by which a rival with `Temper.Close` is faster than its average in two levels, and slower in the next two.</summary>
    const double Swing = 0.45;

    /// <summary>When the player loses a try at a main level, the rivals move on by `LevelsPerLostTry` levels. This happens only for the first
    /// `MostLostTries` losses in a row.</summary>
    public const int MostLostTries = 2;
    const double LevelsPerLostTry = 0.25;

    /// <summary>After a level of the player, the next rival may win one, too, a little later.
    /// Range of that delay: the `moment` of `GainLater` (from 0 to 1).</summary>
    static readonly (double Least, double Most) _nextGain = (0.5, 0.9);

    /// <summary>Hours while the player is away. `HoursOfRest`: a rival first rests for this time, or longer if it leads.
    /// `HoursForLevel`: it then needs this time for a level.</summary>
    const double HoursOfRest = 4, HoursForLevel = 44;

    /// <summary>Days of the player's absence before a rival may finish. A prize is always left for the player: the second one if at most `NearFinish`
    /// levels are missing, else the third.</summary>
    const int DaysBeforeFinish = 2, NearFinish = 2;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// <summary>Returns the levels that the player has played in this race: the clock by which the rivals run.</summary>
    static double LevelsPlayed(PlayerRecord.ContestData contests) =>
        contests.GetPonyRaceTotalClearCount() + LevelsPerLostTry * contests.ponyRaceData.lostTries;

    /// <summary>Called when the player has entered the race, or won or lost a level. Rivals who finish at the same level as the player are placed
    /// before the player. Never moves all four rivals at once.</summary>
    public static void PlayOn(PlayerRecord record, bool hasWon)
    {
        var (race, time, now) = (record.contests.ponyRaceData, LevelsPlayed(record.contests), GameTimeManager.UtcNow.Ticks);
        var isOver = record.contests.IsOverLevelPonyRace();
        if (isOver && !(hasWon && record.contests.GetPonyRaceTotalClearCount() == Goal)) return;
        var racers = race.GetCompetitorList() ?? [];
        var running = DrawFor(race, racers).Where(static item => IsRunning(item.Racer)).ToList();
        var due = running.FindAll(item => item.Racer.gainToCome < MostAtOnce && TimeOfNext(item) <= time);
        if (running.Count == _levelsToFinish.Length && running.TrueForAll(item => item.Racer.gainToCome > 0 || due.Contains(item)))
            // Keep one rival in place, so that not all four move at once. In old saves all four can have a hidden level already: then all may move.
            due.Remove(due.Where(static item => item.Racer.gainToCome == 0).OrderBy(TimeOfNext).LastOrDefault());
        foreach (var (racer, times) in due)
        {
            var won = Math.Min(times.Count(step => step <= time) - StepsOf(racer), MostAtOnce - racer.gainToCome);
            if (StepsOf(racer) + won >= Goal && MustWait()) won = Goal - 1 - StepsOf(racer);
            racer.currentLevel += won;
            racer.lastUpdateTicks = StepsOf(racer) < Goal ? now : now - 1 - (long)((time - times[^1]) * TimeSpan.TicksPerSecond);
        }
        foreach (var (racer, _) in running)
            (racer.gainToCome, racer.gainComesTicks) = (0, Math.Min(racer.gainComesTicks, StepsOf(racer) < Goal ? now : racer.lastUpdateTicks));

        if (isOver) return;
        var next = running.Where(item => StepsOf(item.Racer) < Goal - 1 && TimeOfNext(item) <= time + 1).OrderBy(TimeOfNext).FirstOrDefault();
        next.Racer?.GainLater(now, double.Lerp(_nextGain.Least, _nextGain.Most, Math.Clamp(TimeOfNext(next) - time, 0, 1)));

        // Real rivals may finish long before the player. Then no invented one takes the last prize.
        bool MustWait() => racers.Exists(static racer => !racer.IsFakeUser() && racer.IsOverLevelPonyRace())
            && racers.Count(static racer => racer.IsOverLevelPonyRace()) >= ConstDataManager.I.Data.ponyRaceTargetRanking - 1;

        static double TimeOfNext((Competitor Racer, double[] Times) item) => item.Times[StepsOf(item.Racer)];
    }

    /// <summary>Moves the rivals on by the time since the player's last win.</summary>
    public static void UpdatePonyRaceFakeUserData(PlayerRecord record, List<Competitor> racers)
    {
        var (race, now, time) = (record.contests.ponyRaceData, GameTimeManager.UtcNow.Ticks, LevelsPlayed(record.contests));
        var running = DrawFor(race, racers).Index().Where(static item => IsRunning(item.Item.Racer)).ToList();
        foreach (var (place, (racer, times)) in running)
            while (StepsOf(racer) < MostLevelsWhileAway(place) && TimeOfNext(racer, times) is var next && next <= now) MoveOn(racer, next);

        var isNear = record.contests.GetPonyRaceTotalClearCount() >= Goal - NearFinish;
        var left = ConstDataManager.I.Data.ponyRaceTargetRanking - (isNear ? 2 : 1)
            - racers.Count(static racer => racer.IsOverLevelPonyRace() || racer.IsFakeUser() && StepsOf(racer) >= Goal);
        foreach (var (_, (racer, times)) in running.Where(static item => StepsOf(item.Item.Racer) == Goal - 1).Take(left))
            if (Math.Max(TimeOfNext(racer, times), race.lastUpdateTicks + DaysBeforeFinish * TimeSpan.TicksPerDay) is var next && next <= now)
                MoveOn(racer, next);

        long TimeOfNext(Competitor racer, double[] times)
        {
            var ahead = Math.Max(0, StepsOf(racer) - record.contests.GetPonyRaceTotalClearCount());
            return race.lastUpdateTicks + (long)((HoursOfRest * (1 + ahead)
                + HoursForLevel * Math.Max(0, times[StepsOf(racer)] - time)) * TimeSpan.TicksPerHour);
        }

        // Weaker rivals stop earlier, so that they don't all wait side by side before the finish.
        static int MostLevelsWhileAway(int place) => Math.Min(Goal - 1, Goal - place);
        static void MoveOn(Competitor racer, long time) => (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);
    }

    /// <summary>Returns the levels that the racer has won, including one that is not shown yet.</summary>
    static int StepsOf(Competitor racer) => racer.currentLevel - racer.startLevel;

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && StepsOf(racer) < Goal;

    /// <summary>Returns the rivals, the strongest first, with the times at which they win their levels.
    /// The strongest one never has the same temper in two races in a row.</summary>
    static IEnumerable<(Competitor Racer, double[] Times)> DrawFor(PlayerRecord.PonyRaceData race, List<Competitor> racers)
    {
        var rng = new Rng(Portraits.HashOf($"race {race.accumulatedAttendedCount} {race.raceStartTicks} {race.startLevel}"));
        var strongest = (Temper)(2 * rng.Range(0, 2) + race.accumulatedAttendedCount % 2);
        var others = Enum.GetValues<Temper>().Where(temper => temper != strongest).ToList();
        rng.Shuffle(others);
        var finishTime = (race.racesWithoutVictory >= RacesToSlowDown ? SlowDown : 0) - StrengthBonus * race.company;
        double[][] draw = [.. others.Prepend(strongest).Zip(_levelsToFinish, (temper, next) =>
            DrawTimes(rng, temper, finishTime += double.Lerp(next.Least, next.Most, rng.Value)))];
        return racers.Where(static racer => racer.IsFakeUser()).OrderBy(static racer => Portraits.HashOf(racer.GetID()))
            .Select((racer, i) => (racer, draw[i % draw.Length]));
    }

    /// <summary>Returns when a rival wins each level, in levels that the player plays. The last one is won at `finishTime`.</summary>
    static double[] DrawTimes(Rng rng, Temper temper, double finishTime)
    {
        var (quick, turn) = (rng.Range(_quickLevels.Least, _quickLevels.Most + 1), rng.Range(0, 4));
        var start = temper == Temper.Hasty && rng.Range(0, RacesForLateStart) == 0 ? 1.0 : 0;
        // Length of each level compared to the others. Fast levels (0) take only the shortest time.
        double[] parts = [.. Enumerable.Range(0, Goal).Select(i => temper switch
        {
            Temper.Hasty => i < quick ? 0 : i < quick + TiredLevels ? TiredFactor : 1,
            Temper.Dreamy => i < Goal - quick ? 1 : 0,
            Temper.Close => (i + turn) % 4 < 2 ? 1 - Swing : 1 + Swing,
            _ => 1,
        })];
        var part = (finishTime - start - FastestLevel * parts.Count(static part => part == 0)) / parts.Sum();
        return [.. parts.Select(next => start += Math.Max(FastestLevel, next * part))];
    }
}
