namespace Fernwick;

/// Makes invented competitors.
public abstract partial class AMatching
{
    public static string MakeFakeUserID(int tableDataID) => $"{ContestManager.MultiPlayFakeDeviceID}_{tableDataID}";

    /// Between equals, the one with fewer `seconds` stands first.
    internal static Competitor MakeFakeUser(MultiPlayFakeUserData row, int level, int seconds) => new()
    {
        deviceID = MakeFakeUserID(row.ID), nickName = row.nickName, startLevel = level, currentLevel = level,
        lastUpdateTicks = GameTimeManager.UtcNow.AddSeconds(seconds).Ticks,
    };
}
