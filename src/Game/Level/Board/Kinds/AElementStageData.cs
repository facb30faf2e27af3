namespace Fernwick;

/// <summary>Rules that the stages of base elements and of covers have in common.
/// Each element has its own copy, in which it counts collected pieces.</summary>
public abstract class AElementStageData
{
    /// <summary>Scores for the difficulty of a board. `blockerScore`: for the stage itself.
    /// `parameterBlockerScore`: for each piece that the stage collects.</summary>
    public int blockerScore;
    public int parameterBlockerScore;

    /// <summary>Stage of the new elements when the element spreads to other cells; 0 if it doesn't spread.</summary>
    public int spreadStage;

    /// <summary>Kind of matches that hit the element: matches beside it, of any colour or of its own, or matches whose pieces it collects.</summary>
    public MatchHitType matchHitType;

    // Pieces that the stage collects.
    public int RemoteGoalCountMax { get; private set; }
    public int RemainRemoteGoalCount { get; private set; }
    public int RemoteGoalOrder { get; private set; }

    public void SetRemoteGoalCountMax(int count) => RemoteGoalCountMax = count;
    public void SetRemainRemoteGoalCount(int count) => RemainRemoteGoalCount = Math.Max(count, 0);
    public void SetRemoteGoalOrder(int order) => RemoteGoalOrder = order;

    /// <summary>Returns an error text, or null if the parameter is valid.</summary>
    public static string? SetParam_RemoteGoal(EP_RemoteGoal param, AElementStageData[] stages)
    {
        if (param.remoteGoalCountList.Count == 0)
        {
            const string error = "Invalid EP_RemoteGoal. remoteGoalCountList is empty.";
            Log.Error("Board", error);
            return error;
        }
        for (var i = 0; i < stages.Length; i++)
        {
            var count = EntryOf(param.remoteGoalCountList, i);
            stages[i].SetRemoteGoalCountMax(count);
            stages[i].SetRemainRemoteGoalCount(count);
            stages[i].SetRemoteGoalOrder(EntryOf(param.remoteGoalOrderList, i));
        }
        return null;
    }

    /// <summary>Stages beyond the end of the list use its last entry.</summary>
    static int EntryOf(List<int> list, int index) => list.Count == 0 ? 0 : list[Math.Min(index, list.Count - 1)];

    /// <summary>A stage in a snapshot.</summary>
    public sealed class SS_Stage
    {
        public int remainRemoteGoalCount;
        public int remoteGoalCountMax;
        public int remoteGoalOrder;
    }

    public static List<SS_Stage> GetSnapshot(AElementStageData[] stages) => [.. stages.Select(static stage => new SS_Stage
    {
        remainRemoteGoalCount = stage.RemainRemoteGoalCount,
        remoteGoalCountMax = stage.RemoteGoalCountMax,
        remoteGoalOrder = stage.RemoteGoalOrder,
    })];

    public static void SetInfo(AElementStageData[] stages, List<SS_Stage> snapshot)
    {
        for (var i = 0; i < Math.Min(stages.Length, snapshot.Count); i++)
        {
            stages[i].SetRemainRemoteGoalCount(snapshot[i].remainRemoteGoalCount);
            stages[i].SetRemoteGoalCountMax(snapshot[i].remoteGoalCountMax);
            stages[i].SetRemoteGoalOrder(snapshot[i].remoteGoalOrder);
        }
    }
}
