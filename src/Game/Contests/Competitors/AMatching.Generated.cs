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

    /// Of what the player has won.
    protected static int DrawShareOf(int won) => (int)MathF.Round((float)won * World.Current.Random.Range(
        Constants.multiPlayFakeUserScorePermyriadMin, Constants.multiPlayFakeUserScorePermyriadMax) / 10000);
}
