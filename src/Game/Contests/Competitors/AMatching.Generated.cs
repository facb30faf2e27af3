namespace Fernwick;

/// Competitors who are no players.
public abstract partial class AMatching
{
    public static string MakeFakeUserID(int tableDataID) => $"{ContestManager.MULTI_PLAY_FAKE_DEVICE_ID}_{tableDataID}";

    /// Who stands at the same place behind others has come there so much later.
    internal static Competitor MakeFakeUser(MultiPlayFakeUserData row, int level, int seconds) => new()
    {
        deviceID = MakeFakeUserID(row.ID), nickName = row.nickName, startLevel = level, currentLevel = level,
        lastUpdateTicks = GameTimeManager.UtcNow.AddSeconds(seconds).Ticks,
    };
}
