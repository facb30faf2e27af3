namespace Fernwick;

/// Competitors who are no players: they keep to the pace of the player, sometimes faster, mostly slower.
public abstract partial class AMatching
{
    public static string MakeFakeUserID(int tableDataID) => $"{ContestManager.MULTI_PLAY_FAKE_DEVICE_ID}_{tableDataID}";

    /// Who stands at the same place behind others has come there so much later.
    internal static Competitor MakeFakeUser(MultiPlayFakeUserData row, int level, int seconds) => new()
    {
        deviceID = MakeFakeUserID(row.ID), nickName = row.nickName, startLevel = level, currentLevel = level,
        lastUpdateTicks = GameTimeManager.UtcNow.AddSeconds(seconds).Ticks,
    };

    /// Those who move on now: once for each step of the player. Who gets as far as the player at the same time stands behind.
    protected static IEnumerable<Competitor> Advance(List<Competitor> competitors, int playerStep)
    {
        var now = GameTimeManager.UtcNow;
        for (var i = 0; i < competitors.Count; i++)
        {
            var competitor = competitors[i];
            if (!competitor.IsFakeUser() || competitor.lockUpdate) continue;
            competitor.lastUpdateTicks = now.AddSeconds(i + 1).Ticks;
            if (competitor.fakeTargetLevel == playerStep) continue;
            competitor.fakeTargetLevel = playerStep;
            yield return competitor;
        }
    }

    /// Of what the player has won. Each has a pace of their own, which changes by a fifth of what is possible: nobody leaps ahead.
    protected static int DrawShareOf(int won, Competitor competitor)
    {
        var (least, most) = (Constants.multiPlayFakeUserScorePermyriadMin, Constants.multiPlayFakeUserScorePermyriadMax);
        var change = (most - least) / 5;
        var share = LuckOf(competitor, competitor.startLevel).Range(least + 2 * change, most - change) + World.Current.Random.Range(0, change);
        return (int)MathF.Round((float)won * share / 10000);
    }

    /// What is left to chance, but the same on every computer.
    protected static Rng LuckOf(Competitor competitor, int moment) => new(Portraits.HashOf($"{competitor.GetID()} {moment}"));
}
