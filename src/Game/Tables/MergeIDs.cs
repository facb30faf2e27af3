namespace Fernwick;

/// <summary>A nine-digit ID on the merge board consists of a two-digit kind, a four-digit group and a three-digit stage.</summary>
public static class MergeIDs
{
    public const int PrefixCanMergeElement = 10;
    public const int PrefixLandmark = 21;
    public const int PrefixSite = 31;
    public const int PrefixRewardBox = 51;

    /// <summary>Returns the group of an element or a spawner.</summary>
    public static int GetGroupID(int id) => id / 1000;
    public static bool CanMergeElementID(int id) => id / 10_000_000 == PrefixCanMergeElement;
    public static bool CanMergeElementGroupID(int groupID) => groupID / 10_000 == PrefixCanMergeElement;
    public static bool IsLandmark(int id) => id / 10_000_000 == PrefixLandmark;
    public static bool IsSite(int id) => id / 10_000_000 == PrefixSite;

    /// <summary>True for a building, finished or not. Neither can be moved.</summary>
    public static bool IsLandmarkOrSite(int id) => IsLandmark(id) || IsSite(id);

    public static bool IsRewardBox(int id) => id / 10_000_000 == PrefixRewardBox;
}
