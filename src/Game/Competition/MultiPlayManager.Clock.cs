namespace Fernwick;

public sealed partial class MultiPlayManager
{
    /// The time of competitions: that of the cloud, where it is known.
    public static DateTime SyncedUtcNow => FirebaseManager.I is { HasServerTime: true } cloud ? cloud.ServerTimeInUTC : GameTimeManager.UtcNow;
    public static DateTime SyncedNow => FirebaseManager.I is { HasServerTime: true } cloud ? cloud.ServerTimeInLocal : GameTimeManager.Now;

    /// Who the player is for the others.
    public static string DeviceID => Global.UserInfo?.ID ?? "";
}
