namespace Fernwick;

public static partial class NetworkLogic
{
    /// Whether a new run has begun.
    public static bool CheckRefreshGrandCarnival(ServerUserData record, DateTime utcNow) => false;
}
