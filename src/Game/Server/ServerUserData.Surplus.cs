namespace Fernwick;

public sealed partial class ServerUserData
{
    /// A life that had no room, and waits in the inbox. Its time is its name.
    public sealed class SurplusHeartData
    {
        [FireStoreField(0)] public string? source;
        [FireStoreField(1)] public long addedTimeTicks;
    }

    /// A ticket that had no room, likewise.
    public sealed class SurplusTicketData
    {
        [FireStoreField(0)] public string? source;
        [FireStoreField(1)] public long addedTimeTicks;
    }
}
