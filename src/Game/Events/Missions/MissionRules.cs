namespace Fernwick;

/// Rules about missions that many ask for.
public static class MissionRules
{
    /// Also for one whose progress says so.
    public static bool IsAchieved(this PlayerRecord.MissionData? mission)
    {
        if (mission is null)
        {
            Log.Error("Record", "missionData_ is null in PlayerRecord.MissionData.IsAchieved");
            return false;
        }
        if (mission.isAchieved) return true;
        if (DataManager.I.GetMissionData(mission.ID) is { } row) return mission.progress >= row.missionGoalCount;
        Log.Error("Record", $"missionTableData is null in PlayerRecord.MissionData.IsAchieved. ID: {mission.ID}");
        return false;
    }

    /// Whether it is done and nothing has told so yet. That happens once; whoever leaves the prize there finds it by the number on its sign.
    public static bool TakeNewsOfEnd(this PlayerRecord.MissionData mission)
    {
        if (!mission.HasNewsOfEnd()) return false;
        Global.ChangeNotes(notes => notes.toldMissionUIDs = [.. notes.toldMissionUIDs.TakeLast(9), mission.UID]);
        return true;
    }

    public static bool HasNewsOfEnd(this PlayerRecord.MissionData mission) =>
        mission.IsAchieved() && !Global.Notes!.toldMissionUIDs.Contains(mission.UID);

    // ---- in play logs

    public static MissionType TypeForLog(this PlayerRecord.MissionData? mission) =>
        mission is null ? MissionType.None : DataManager.I.GetMissionData(mission.ID)?.GetMissionTypeData()?.missionType ?? MissionType.None;

    /// What it asks for, and how much of that is done, in parts of ten thousand.
    public static (string Type, int Progress) DescribeForLog(this PlayerRecord.MissionData? mission)
    {
        var goal = mission is null ? 0 : DataManager.I.GetMissionData(mission.ID)?.missionGoalCount ?? 0;
        return ($"{mission.TypeForLog()}", goal == 0 ? 0 : (int)((long)mission!.progress * Numbers.PERMYRIAD / goal));
    }
}
