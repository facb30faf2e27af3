namespace Fernwick;

/// The answer of whoever brings the contents up to date: what was made anew, for the lobby to present.
public abstract class ARefreshingResponseParam : AResponseParam
{
    public ServerUserData.MissionData? newSingleQuest;
    public BingoMissionData? newBingoMission;
    public ServerUserData.BasicMissionData? newBasicMission;
    public GrandCarnivalPlayData? newGrandCarnivalPlayData;
    public AllStarArenaPlayData? newAllStarArenaPlayData;

    /// Courses of levels and the parade go by the clock alone.
    internal void RefreshCourses(ServerUserData record, DateTime now)
    {
        if (NetworkLogic.CheckRefreshGrandCarnival(record, now)) newGrandCarnivalPlayData = record.grandCarnivalPlayData;
        if (NetworkLogic.CheckRefreshAllStarArena(record)) newAllStarArenaPlayData = record.allStarArenaPlayData;
        NetworkLogic.CheckRefreshNeverEndingParade(record, now);
    }
}
