namespace Fernwick;

/// What the stages of base elements and of covers have in common. Each element has records of its own: the counter changes while it lives.
public abstract class AElementStageData
{
    /// How much the stage adds to the difficulty of a board, and how much each count of its remote goal does.
    public int blockerScore;
    public int parameterBlockerScore;

    /// Above 0 it spreads.
    public int spreadStage;

    /// How a match beside it hits it, or one from afar.
    public MatchHitType matchHitType;

    // The hits from afar that the stage takes.
    public int RemoteGoalCountMax { get; private set; }
    public int RemainRemoteGoalCount { get; private set; }
    public int RemoteGoalOrder { get; private set; }

    public void SetRemoteGoalCountMax(int count) => RemoteGoalCountMax = count;
    public void SetRemainRemoteGoalCount(int count) => RemainRemoteGoalCount = Math.Max(count, 0);
    public void SetRemoteGoalOrder(int order) => RemoteGoalOrder = order;

    /// Answers what is wrong with the parameter, or nothing.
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

    /// Stages beyond the end of the list use its last entry.
    static int EntryOf(List<int> list, int index) => list.Count == 0 ? 0 : list[Math.Min(index, list.Count - 1)];

    /// As in a snapshot.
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
