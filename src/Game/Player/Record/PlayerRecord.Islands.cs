namespace Fernwick;

/// <summary>The player's progress with the islands. The merge board may hold an earlier island that is built again.</summary>
public sealed partial class PlayerRecord
{
    /// <summary>ID of the farthest island while any island is built again, otherwise 0.</summary>
    [Field(2110)] public int builtEpisodeID;

    public const int MostIslandStars = 3;

    /// <summary>IDs of the islands that were built again: one entry for each star.</summary>
    [Field(2111)] public List<int> islandsBuiltAgain = [];

    public int CountIslandStars(int episodeID) => islandsBuiltAgain.Count(id => id == episodeID);
    public int CountIslandsWithStars() => islandsBuiltAgain.Distinct().Count();

    /// <summary>Highest ID of an island that is accepted from a save, which may be damaged.
    /// Newer versions of the game may have more islands than this one.</summary>
    const int MostEpisodes = 1000;

    public int FarthestEpisodeID => Math.Min(Math.Max(mergeData.currentEpisodeID, builtEpisodeID), MostEpisodes);
    public bool IsBuildingAgain => builtEpisodeID > 0;
}
