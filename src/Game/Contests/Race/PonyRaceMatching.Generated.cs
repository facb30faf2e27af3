namespace Fernwick;

/// Racers who are no players: they keep to the pace of the player, sometimes faster, mostly slower.
public sealed partial class PonyRaceMatching
{
    public static string MakeFakeUserID(int tableDataID) => $"{ContestManager.MULTI_PLAY_FAKE_DEVICE_ID}_{tableDataID}";

    /// Who stands at the same place behind others has come there so much later.
    internal static Competitor MakeFakeUser(MultiPlayFakeUserData row, int level, int seconds) => new()
    {
        deviceID = MakeFakeUserID(row.ID), nickName = row.nickName, startLevel = level, currentLevel = level,
        lastUpdateTicks = GameTimeManager.UtcNow.AddSeconds(seconds).Ticks,
    };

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

    /// Once for each step of the player. Who gets as far as the player at the same time stands behind.
    static void UpdatePonyRaceFakeUserData(List<Competitor> racers)
    {
        var (now, steps, target) = (GameTimeManager.UtcNow, Contests.GetPonyRaceTotalClearCount(), TargetLevel);
        for (var i = 0; i < racers.Count; i++)
        {
            var racer = racers[i];
            if (!racer.IsFakeUser() || racer.lockUpdate) continue;
            racer.lastUpdateTicks = now.AddSeconds(i + 1).Ticks;
            if (racer.fakeTargetLevel == target) continue;
            racer.fakeTargetLevel = target;
            racer.currentLevel = Math.Max(racer.currentLevel, racer.startLevel + DrawShareOf(steps));
        }
    }

    /// Of what the player has won.
    internal static int DrawShareOf(int won) => (int)MathF.Round((float)won * World.Current.Random.Range(
        Constants.multiPlayFakeUserScorePermyriadMin, Constants.multiPlayFakeUserScorePermyriadMax) / 10000);
}
