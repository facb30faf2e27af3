namespace Fernwick;

/// <summary>Rules for the missions of all events.</summary>
public static class MissionRules
{
    /// <summary>True if the mission is marked as done, or if its progress is enough.</summary>
    public static bool IsAchieved(this PlayerRecord.MissionData? mission)
    {
        if (mission is null)
        {
            Log.Error("Record", "missionData_ is null in PlayerRecord.MissionData.IsAchieved");
            return false;
        }
        if (mission.isAchieved) return true;
        if (mission.GetRow() is { } row) return mission.progress >= row.missionGoalCount;
        Log.Error("Record", $"missionTableData is null in PlayerRecord.MissionData.IsAchieved. ID: {mission.ID}");
        return false;
    }

    /// <summary>Returns which part of the mission is done, from 0 to 1, or -1 for null.</summary>
    public static float GetPartDone(this PlayerRecord.MissionData? mission) =>
        mission?.GetRow() is { } row ? Math.Min(1, (float)mission.progress / row.missionGoalCount) : -1;

    /// <summary>True if a popup has already opened by itself because the mission was done.</summary>
    public static bool IsTold(this PlayerRecord.MissionData mission) => Global.Notes!.toldMissionUIDs.Contains(mission.UID);

    /// <summary>Returns true once for each finished mission, to open its popup by itself.
    /// If the player leaves the reward there, it is handed over at the next visit.</summary>
    public static bool TakeNewsOfEnd(this PlayerRecord.MissionData mission)
    {
        if (!mission.IsAchieved() || mission.IsTold()) return false;
        Global.ChangeNotes(notes => notes.toldMissionUIDs = [.. notes.toldMissionUIDs.TakeLast(9), mission.UID]);
        return true;
    }

    /// <summary>Missions of each event that players can do in a day: the current one and the next.</summary>
    const int InADay = 2;

    /// <summary>Returns the types of missions that events ask for now or next, and all types that count some of the same things: a red candy wheel is
    /// also a candy wheel. Players want different things to do, so events with a choice avoid these.
    /// `byOthersThan`: an event that is left out.</summary>
    public static HashSet<int> GetKindsAskedFor(PlayerRecord record, Type? byOthersThan = null, int ahead = InADay)
    {
        var asked = FairEvents.All.OfType<IAsksForMissions>().Where(fairEvent => fairEvent.GetType() != byOthersThan)
            .SelectMany(fairEvent => fairEvent.GetMissionsAskedFor(record).Take(ahead))
            .Select(static mission => mission?.GetMissionTypeData()).OfType<MissionTypeData>().ToHashSet();
        return [.. DataManager.I.GetDatas<MissionTypeData>()
            .Where(kind => asked.Contains(kind) || asked.Any(other => other.elementIDs.Intersect(kind.elementIDs).Any()))
            .Select(static kind => kind.ID)];
    }

    // ---- number of missions, and time until new ones

    public static int GetMissionMax() => ConstDataManager.I.Data.missionMax;
    public static int GetMissionRefreshTimeMinute() => ConstDataManager.I.Data.missionRefreshTimeMinute;
    public static long GetMissionRefreshTimeTicks() => GetMissionRefreshTimeMinute() * TimeSpan.TicksPerMinute;

    // ---- in play logs

    public static MissionType TypeForLog(this PlayerRecord.MissionData? mission) =>
        mission?.GetRow()?.GetMissionTypeData()?.missionType ?? MissionType.None;

    /// <summary>Returns the type of the mission, and its progress in ten-thousandths.</summary>
    public static (string Type, int Progress) DescribeForLog(this PlayerRecord.MissionData? mission)
    {
        var goal = mission?.GetRow()?.missionGoalCount ?? 0;
        return ($"{mission.TypeForLog()}", goal == 0 ? 0 : (int)((long)mission!.progress * Numbers.Permyriad / goal));
    }
}
