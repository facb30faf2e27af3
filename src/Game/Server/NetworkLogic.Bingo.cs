namespace Fernwick;

public static partial class NetworkLogic
{
    /// None as long as the board stays.
    public static BingoMissionData? CheckRefreshBingoMission(ServerUserData record, DateTime utcNow, int oldLevel) => null;
}
