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

    /// Nobody runs out of sight of the player, and who comes back after a pause finds nobody far behind.
    const int MostAhead = 2, MostBehind = 2;

    /// Minutes: nobody wins a level in less, and after a longer pause nobody counts them.
    const int LeastForLevel = 1, Pause = 45;

    /// Whoever loses a level gives the others time for one more, now and then.
    const float CatchesUp = 0.3f;

    /// In the time of a level that the player wins, each of them tries one as well, and wins it as often as they do. They wait one step before the
    /// finish: only who stands there when the player does may arrive first, a prize stays for the player, and nobody is beaten who has lost no
    /// level on the way.
    static void UpdatePonyRaceFakeUserData(List<Competitor> racers)
    {
        var (steps, goal, race) = (Contests.GetPonyRaceTotalClearCount(), Constants.ponyRaceObjectiveCount, Contests.ponyRaceData);
        var hasLost = Player.GetUserPlayData(LevelCategory.MAIN).winStreakCount < race.currentLevel - race.startLevel;
        var (now, random) = (GameTimeManager.UtcNow, World.Current.Random);
        foreach (var (i, racer) in racers.Index())
        {
            var minutes = (now.Ticks - racer.lastUpdateTicks) / TimeSpan.TicksPerMinute;
            var (hasPaused, hasWon) = (minutes >= Pause, racer.fakeTargetLevel != steps);
            if (!racer.IsFakeUser() || racer.lockUpdate || minutes < LeastForLevel || !hasPaused && !hasWon) continue;
            var run = racer.GetPonyRacePlayLevel();
            var canArrive = steps >= goal || !hasPaused && steps == goal - 1 && run == goal - 1 && hasLost
                && racers.Count(static other => other.IsOverLevelPonyRace()) < Constants.ponyRaceTargetRanking - 1;
            var next = hasPaused ? steps + random.Range(-MostBehind, MostAhead + 1)
                : run + (random.Value < SkillOf(racer) ? 1 : 0) + (hasLost && random.Value < CatchesUp ? 1 : 0);
            next = Math.Min(next, Math.Min(steps + MostAhead, canArrive ? goal : goal - 1));
            (racer.currentLevel, racer.fakeTargetLevel) = (racer.startLevel + Math.Max(run, next), steps);
            racer.lastUpdateTicks = now.AddSeconds(i + 1).Ticks;
        }
    }

    /// The part of all levels that they win.
    static float SkillOf(Competitor racer) => 0.4f + Portraits.HashOf(racer.nickName) % 5 * 0.1f;
}
