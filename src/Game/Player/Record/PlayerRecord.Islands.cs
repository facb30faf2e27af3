namespace Fernwick;

/// How far the player has come with the islands. The one that lies on the board may be an earlier one, which is built once more.
public sealed partial class PlayerRecord
{
    /// The last one that stood when the player went back to an earlier one, or began the same anew. Else 0.
    [Field(2110)] public int builtEpisodeID;

    public const int MostIslandStars = 3;

    /// Each as often as it was, until it has all its stars.
    [Field(2111)] public List<int> islandsBuiltAgain = [];

    public int CountIslandStars(int episodeID) => islandsBuiltAgain.Count(id => id == episodeID);
    public int CountIslandsWithStars() => islandsBuiltAgain.Distinct().Count();

    /// A newer game may have more islands than this one, but a damaged number isn't one of them.
    const int MostEpisodes = 1000;

    public int FarthestEpisodeID => Math.Min(Math.Max(mergeData.currentEpisodeID, builtEpisodeID), MostEpisodes);
    public bool IsBuildingAgain => builtEpisodeID > 0;
}
