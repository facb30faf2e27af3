namespace Fernwick;

/// A nine-digit ID on the merge board consists of a two-digit kind, a four-digit group and a three-digit stage.
public static class MergeIDs
{
    public const int PREFIX_CAN_MERGE_ELEMENT = 10;
    public const int PREFIX_LANDMARK = 21;
    public const int PREFIX_SITE = 31;
    public const int PREFIX_REWARDBOX = 51;

    /// Returns the group of an element or a spawner.
    public static int GetGroupID(int id) => id / 1000;
    public static bool CanMergeElementID(int id) => id / 10_000_000 == PREFIX_CAN_MERGE_ELEMENT;
    public static bool CanMergeElementGroupID(int groupID) => groupID / 10_000 == PREFIX_CAN_MERGE_ELEMENT;
    public static bool IsLandmark(int id) => id / 10_000_000 == PREFIX_LANDMARK;
    public static bool IsSite(int id) => id / 10_000_000 == PREFIX_SITE;

    /// Buildings can't be moved.
    public static bool IsLandmarkOrSite(int id) => IsLandmark(id) || IsSite(id);

    public static bool IsRewardBox(int id) => id / 10_000_000 == PREFIX_REWARDBOX;
}
