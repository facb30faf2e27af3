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

    /// Whoever has no more than so many levels left finds nobody at the finish after a night: somebody only gets there when a level is lost, or one
    /// of them when the player stays away for days.
    const int NearFinish = 3;

    /// Each third race in a row has a champion among them, who wins about as many levels a day as the player does, whether the player plays or not.
    const int RacesForChampion = 3;

    /// At best it takes the champion so much of the player's time, and so much more at worst; but nobody plays all
    /// day and all night, or needs days for a level.
    const double ChampionsBest = 0.55, ChampionsWorst = 0.4, LeastHours = 3, MostHours = 48;

    /// At this hour the champion gets to the finish: not between two of the player's levels.
    const int HourOfFinish = 4;

    /// Whoever wins fewer levels a day comes once on each: for them the champion gets there a night later.
    const int FewLevels = 4;

    static int Goal => ConstDataManager.I.Data.ponyRaceObjectiveCount;

    /// While the player is away, no more of them come to stand on one step before the finish.
    const int MostOnStep = 2;

    /// Nobody gets on by more at once.
    const int MostAtOnce = 2;

    /// No two have the same: their names say who has which.
    static int PlaceOf(Competitor racer, List<Competitor> racers) =>
        racers.Count(other => Portraits.HashOf(other.nickName) < Portraits.HashOf(racer.nickName)) % paces.Length;

    static double PaceOf(Competitor racer, List<Competitor> racers)
    {
        var (early, late) = paces[PlaceOf(racer, racers)];
        return racer.fakeTargetLevel > Goal / 2 ? late : early;
    }

    /// The fastest at the start.
    static Competitor? FindChampion(PlayerRecord.PonyRaceData race, List<Competitor> racers) =>
        race.winnersStreak % RacesForChampion == RacesForChampion - 1
            ? racers.Find(racer => racer.IsFakeUser() && PlaceOf(racer, racers) == 0) : null;

    /// Of those who are no players, also what is still to come.
    static int StepsOf(Competitor racer) => racer.currentLevel - racer.startLevel;

    /// The player has just won a level. That leads nobody to the finish.
    public static void PlayOn(PlayerRecord record)
    {
        var (race, steps) = (record.contests.ponyRaceData, record.contests.GetPonyRaceTotalClearCount());
        var racers = race.GetCompetitorList() ?? [];
        var champion = FindChampion(race, racers);
        foreach (var racer in racers.OrderBy(racer => PlaceOf(racer, racers)))
        {
            if (racer.IsFakeUser()) racer.fakeTargetLevel = steps;
            if (racer == champion || !IsRunning(racer)) continue;
            var run = StepsOf(racer);
            var luck = Competitors.LuckOf($"{racer.nickName} {race.startLevel} {steps}");
            var won = Math.Min((int)(PaceOf(racer, racers) + luck), Goal - 1 - run);
            // The last one never makes all of them equal.
            if (won > 0 && racers.TrueForAll(other => other == racer || StepsOf(other) == run + won)) won--;
            // The first to get on is the one who is ahead early.
            racer.currentLevel += racer.GainLater(won, MostAtOnce, race.lastUpdateTicks, (PlaceOf(racer, racers) + luck) / paces.Length);
        }
    }

    /// What the time since the player's last win has brought them, one after the other. If the player has lost a level meanwhile, near the finish,
    /// the first of those who stand one step before it gets there.
    public static void Rest(PlayerRecord record, List<Competitor> racers, bool hasLost)
    {
        var (race, now) = (record.contests.ponyRaceData, GameTimeManager.UtcNow.Ticks);
        var champion = FindChampion(race, racers);
        if (hasLost && record.contests.GetPonyRaceTotalClearCount() >= Goal - NearFinish && FindFirstToPass(racers, race, now) is { } first)
            (first.currentLevel, first.lastUpdateTicks) = (first.currentLevel + 1, Math.Max(race.lastUpdateTicks, first.GetStandingTicks()) + 1);
        while (FindNext() is (var time, { } racer) && time <= now) (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);

        (long Time, Competitor? Racer) FindNext() => racers
            .Where(racer => IsRunning(racer) && (racer == champion || MayGoOn(racer)))
            .Select(racer => (TimeOfNext(racer), (Competitor?)racer)).OrderBy(static next => next.Item1).FirstOrDefault();

        bool MayGoOn(Competitor racer) => StepsOf(racer) is var run && run < Goal - 1 ? racers.Count(other => StepsOf(other) == run + 1) < MostOnStep
            : IsNear(racer) ? !racers.Exists(static other => StepsOf(other) >= Goal) : IsPrizeLeft(racers);

        long TimeOfNext(Competitor racer)
        {
            var run = StepsOf(racer);
            if (racer == champion)
            {
                var pace = ForestLeagueMatching.FindPace(record.contests, race.startLevel, racer.lastUpdateTicks);
                var time = racer.lastUpdateTicks + (long)(HoursOfChampion(race, racer, pace) * TimeSpan.TicksPerHour);
                return run < Goal - 1 ? time : NextFinish(time) + (pace < FewLevels ? TimeSpan.TicksPerDay : 0);
            }
            var (ahead, last) = (run - racer.fakeTargetLevel, Math.Max(racer.lastUpdateTicks, race.lastUpdateTicks));
            return Math.Max(last + (long)(HoursForLevel / PaceOf(racer, racers) * TimeSpan.TicksPerHour),
                race.lastUpdateTicks + (run < Goal - 1 ? ahead : IsNear(racer) ? Math.Max(ahead, DaysBeforeFinish) : ahead + DaysBeforeFinish)
                    * TimeSpan.TicksPerDay);
        }
    }

    /// The player is.
    static bool IsNear(Competitor racer) => racer.fakeTargetLevel >= Goal - NearFinish;

    static double HoursOfChampion(PlayerRecord.PonyRaceData race, Competitor champion, double pace)
    {
        var luck = Competitors.LuckOf($"{champion.nickName} {race.startLevel}");
        return Math.Clamp(24 / pace * (ChampionsBest + ChampionsWorst * luck), LeastHours, MostHours);
    }

    static long NextFinish(long utcTicks)
    {
        var local = GameTimeManager.ToLocal(new(utcTicks));
        return GameTimeManager.ToUtc(local.AddHours(-HourOfFinish).Date.AddDays(1).AddHours(HourOfFinish).Ticks);
    }

    /// Of those whom the player has seen one step before the finish, who came there first; not who got there in the night. Nobody if one has arrived.
    static Competitor? FindFirstToPass(List<Competitor> racers, PlayerRecord.PonyRaceData race, long now) =>
        racers.Exists(static racer => StepsOf(racer) >= Goal) ? null : racers.Where(racer => IsRunning(racer) && StepsOf(racer) == Goal - 1
            && racer.GetGainToCome(now) == 0 && racer.lastUpdateTicks <= race.lastUpdateTicks).MinBy(static racer => racer.GetStandingTicks());

    static bool IsRunning(Competitor racer) => racer.IsFakeUser() && !racer.lockUpdate && StepsOf(racer) < Goal;

    static bool IsPrizeLeft(List<Competitor> racers) =>
        racers.Count(static racer => racer.IsOverLevelPonyRace() || racer.IsFakeUser() && StepsOf(racer) >= Goal)
            < ConstDataManager.I.Data.ponyRaceTargetRanking - 1;
}
