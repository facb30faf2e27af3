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
        if (mission.GetRow() is { } row) return mission.progress >= row.missionGoalCount;
        Log.Error("Record", $"missionTableData is null in PlayerRecord.MissionData.IsAchieved. ID: {mission.ID}");
        return false;
    }

    /// How much of it is done, from 0 to 1; less than 0 for none.
    public static float GetPartDone(this PlayerRecord.MissionData? mission) =>
        mission?.GetRow() is { } row ? Math.Min(1, (float)mission.progress / row.missionGoalCount) : -1;

    /// Its popup has opened by itself because it was done.
    public static bool IsTold(this PlayerRecord.MissionData mission) => Global.Notes!.toldMissionUIDs.Contains(mission.UID);

    /// Whether it is done and nothing has told so yet. That happens once; a prize that is left there comes by itself at the next arrival.
    public static bool TakeNewsOfEnd(this PlayerRecord.MissionData mission)
    {
        if (!mission.IsAchieved() || mission.IsTold()) return false;
        Global.ChangeNotes(notes => notes.toldMissionUIDs = [.. notes.toldMissionUIDs.TakeLast(9), mission.UID]);
        return true;
    }

    /// What is asked for now and next, of each event: so much is done in a day.
    const int InADay = 2;

    /// The kinds of mission that go on for the player, or come next, and all that count some of the same things: a red candy wheel is a candy wheel.
    /// Whoever has several things to do wants different ones: an event that has a choice leaves these out, but for what it asks for itself.
    public static HashSet<int> GetKindsAskedFor(PlayerRecord record, Type? byOthersThan = null, int ahead = InADay)
    {
        var asked = FairEvents.All.OfType<IAsksForMissions>().Where(fairEvent => fairEvent.GetType() != byOthersThan)
            .SelectMany(fairEvent => fairEvent.GetMissionsAskedFor(record).Take(ahead))
            .Select(static mission => mission?.GetMissionTypeData()).OfType<MissionTypeData>().ToHashSet();
        return [.. DataManager.I.GetDatas<MissionTypeData>(DataManager.Key.MissionTypeData)
            .Where(kind => asked.Contains(kind) || asked.Any(other => other.elementIDs.Intersect(kind.elementIDs).Any()))
            .Select(static kind => kind.ID)];
    }

    // ---- how many there are at a time, and how soon others follow

    public static int GetMissionMax() => ConstDataManager.I.Data.missionMax;
    public static int GetMissionRefreshTimeMinute() => ConstDataManager.I.Data.missionRefreshTimeMinute;
    public static long GetMissionRefreshTimeTicks() => GetMissionRefreshTimeMinute() * TimeSpan.TicksPerMinute;

    // ---- in play logs

    public static MissionType TypeForLog(this PlayerRecord.MissionData? mission) =>
        mission?.GetRow()?.GetMissionTypeData()?.missionType ?? MissionType.None;

    /// What it asks for, and how much of that is done, in parts of ten thousand.
    public static (string Type, int Progress) DescribeForLog(this PlayerRecord.MissionData? mission)
    {
        var goal = mission?.GetRow()?.missionGoalCount ?? 0;
        return ($"{mission.TypeForLog()}", goal == 0 ? 0 : (int)((long)mission!.progress * Numbers.PERMYRIAD / goal));
    }
}
