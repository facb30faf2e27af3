namespace Fernwick;

/// A nine-digit ID on the merge board consists of a two-digit kind, a four-digit group and a three-digit stage.
public static class MergeIDs
{
    public const int PrefixCanMergeElement = 10;
    public const int PrefixLandmark = 21;
    public const int PrefixSite = 31;
    public const int PrefixRewardBox = 51;

    /// Returns the group of an element or a spawner.
    public static int GetGroupID(int id) => id / 1000;
    public static bool CanMergeElementID(int id) => id / 10_000_000 == PrefixCanMergeElement;
    public static bool CanMergeElementGroupID(int groupID) => groupID / 10_000 == PrefixCanMergeElement;
    public static bool IsLandmark(int id) => id / 10_000_000 == PrefixLandmark;
    public static bool IsSite(int id) => id / 10_000_000 == PrefixSite;

    /// True for a building, finished or not. Neither can be moved.
    public static bool IsLandmarkOrSite(int id) => IsLandmark(id) || IsSite(id);

    public static bool IsRewardBox(int id) => id / 10_000_000 == PrefixRewardBox;
}
