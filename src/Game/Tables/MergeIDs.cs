namespace Fernwick;

/// A nine-digit ID on the merge board is a two-digit kind, a four-digit group, a three-digit stage.
public static class MergeIDs
{
    public const int PREFIX_CAN_MERGE_ELEMENT = 10;
    public const int PREFIX_GOAL = 21;
    public const int PREFIX_LOCKED_GOAL = 31;
    public const int PREFIX_REWARDBOX = 51;

    public static int GetMergeSpawnerGroupID(int id) => id / 1000;
    public static int GetMergeElementGroupID(int id) => id / 1000;
    public static bool CanMergeElementID(int id) => id / 10_000_000 == PREFIX_CAN_MERGE_ELEMENT;
    public static bool IsMergeElementID_Goal(int id) => id / 10_000_000 == PREFIX_GOAL;
    public static bool IsMergeElementID_LockedGoal(int id) => id / 10_000_000 == PREFIX_LOCKED_GOAL;
    public static bool IsMergeElementID_RewardBox(int id) => id / 10_000_000 == PREFIX_REWARDBOX;
}
