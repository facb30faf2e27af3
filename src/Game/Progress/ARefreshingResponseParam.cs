namespace Fernwick;

/// The answer of whoever brings the contents up to date: what was made anew, for the lobby to present.
public abstract class ARefreshingResponseParam : AResponseParam
{
    public PlayerRecord.MissionData? newSingleQuest;
    public BingoMissionData? newBingoMission;
    public PlayerRecord.BasicMissionData? newBasicMission;
    public GrandCarnivalPlayData? newGrandCarnivalPlayData;
    public AllStarArenaPlayData? newAllStarArenaPlayData;

    /// Courses of levels and the parade go by the clock alone.
    internal void RefreshCourses(PlayerRecord record, DateTime now)
    {
        if (GrandCarnivalRules.CheckRefreshGrandCarnival(record, now)) newGrandCarnivalPlayData = record.grandCarnivalPlayData;
        if (ArenaRules.CheckRefreshAllStarArena(record)) newAllStarArenaPlayData = record.allStarArenaPlayData;
        ParadeRules.CheckRefreshNeverEndingParade(record, now);
    }
}
