namespace Fernwick;

public sealed partial class ConstData
{
    public int[] singleQuestMissionList = [];

    /// <summary>IDs of larger wishes, for players who win at least `singleQuestLargeWinCount` levels during a parade.</summary>
    public int[] singleQuestLargeMissionList = [];

    public int singleQuestLargeWinCount;
}
