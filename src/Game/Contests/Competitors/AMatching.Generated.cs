namespace Fernwick;

/// <summary>Makes invented competitors.</summary>
public abstract partial class AMatching
{
    public static string MakeFakeUserID(int tableDataID) => $"{ContestManager.MultiPlayFakeDeviceID}_{tableDataID}";

    /// <summary>`seconds`: added to the time of the result. Of two competitors with equal results, the one with the earlier time is ahead.</summary>
    internal static Competitor MakeFakeUser(MultiPlayFakeUserData row, int level, int seconds) => new()
    {
        deviceID = MakeFakeUserID(row.ID), nickName = row.nickName, startLevel = level, currentLevel = level,
        lastUpdateTicks = GameTimeManager.UtcNow.AddSeconds(seconds).Ticks,
    };
}
