namespace Fernwick;

/// League, race and arena: contests with players who are not here.
public sealed partial class MultiPlayManager
{
    /// The contests whose standings were fetched during a level, and wait for its result.
    public readonly HashSet<ContentsOpenType> multiPlayRequestedState = [];

    /// The player entered a league at the end of a level, and the lobby has yet to say so.
    public bool IsRequestedLeagueForAutoAttend { get; set; }

    /// Who the player is for the others.
    public static string DeviceID => Global.UserInfo?.ID ?? "";

    /// Contests need the documents of the others, and a time that nobody can set.
    public static bool IsConnected => FirebaseManager.I is { IsAvailableDatabase: true, HasServerTime: true };

    /// The time of contests: that of the cloud, where it is known.
    public static DateTime SyncedUtcNow => FirebaseManager.I is { HasServerTime: true } cloud ? cloud.ServerTimeInUTC : GameTimeManager.UtcNow;
    public static DateTime SyncedNow => FirebaseManager.I is { HasServerTime: true } cloud ? cloud.ServerTimeInLocal : GameTimeManager.Now;
}
