namespace Fernwick;

/// Racers who are no players.
public sealed partial class PonyRaceMatching
{
    /// Up to the least number of a race.
    static void FillPonyRaceUserData(List<Competitor> racers)
    {
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        var missing = Math.Min(Constants.ponyRaceParticipationMin - 1 - racers.Count, names.Count);
        for (var i = 1; i <= missing; i++) racers.Add(MakeFakeUser(names.PopRandom(), Player.Level, i));
    }

    /// What a level takes them while the player is away, and half of it if they are behind. They get no further ahead than one level, and one more
    /// for each day; the last one takes two days more.
    static double HoursForLevel(int talent) => 28 - 4 * talent;
    const int DaysBeforeFinish = 2;

    /// While the player plays, each tries a level for each that the player wins: who is ahead wins fewer, who is behind more. Whoever loses one gives
    /// the others time for a second, now and then.
    static double ChanceToWin(int talent, int ahead) => 0.3 + 0.1 * talent - 0.2 * ahead;
    const float SecondTry = 0.3f;

    /// Nobody wins a level in less.
    const int SecondsForLevel = 50;

    /// Before those who come back within two days only they arrive who stand one step before the finish when the player does, and nobody if the
    /// player has lost no level on the way. A prize always stays.
    static void UpdatePonyRaceFakeUserData(List<Competitor> racers)
    {
        var (steps, goal, race) = (Contests.GetPonyRaceTotalClearCount(), Constants.ponyRaceObjectiveCount, Contests.ponyRaceData);
        var hasLost = Player.GetUserPlayData(LevelCategory.MAIN).winStreakCount < race.currentLevel - race.startLevel;
        var (now, random) = (GameTimeManager.UtcNow, World.Current.Random);
        foreach (var (i, racer) in racers.Index())
        {
            if (!racer.IsFakeUser() || racer.lockUpdate) continue;
            var talent = (int)(Portraits.HashOf(racer.nickName) % 5);
            while (TimeOfNext() is var time && time <= now.Ticks && CanWin(true)) Win(time);
            if (racer.fakeTargetLevel == steps || now.Ticks - racer.lastUpdateTicks < SecondsForLevel * TimeSpan.TicksPerSecond) continue;
            racer.fakeTargetLevel = steps;
            var canArrive = hasLost && steps == goal - 1 && Run() == steps;
            for (var tries = hasLost && random.Value < SecondTry ? 2 : 1; tries > 0; tries--)
                if (CanWin(canArrive) && random.Value < ChanceToWin(talent, Run() - steps)) Win(now.AddSeconds(i + 1).Ticks);

            int Run() => racer.GetPonyRacePlayLevel();
            void Win(long time) => (racer.currentLevel, racer.lastUpdateTicks) = (racer.currentLevel + 1, time);
            bool CanWin(bool canArrive) => Run() < goal - 1 || Run() < goal && (steps >= goal
                || canArrive && racers.Count(static other => other.IsOverLevelPonyRace()) < Constants.ponyRaceTargetRanking - 1);

            long TimeOfNext()
            {
                var ahead = Run() - racer.fakeTargetLevel;
                var hours = HoursForLevel(talent) * (ahead < 0 ? 0.5 : 1);
                return Math.Max(racer.lastUpdateTicks + (long)(hours * TimeSpan.TicksPerHour),
                    race.lastUpdateTicks + (ahead + (Run() == goal - 1 ? DaysBeforeFinish : 0)) * TimeSpan.TicksPerDay);
            }
        }
    }
}
