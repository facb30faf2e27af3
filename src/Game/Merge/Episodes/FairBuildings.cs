namespace Fernwick;

/// Among the trees of the fair stand the buildings that the player has finished last, and in its sky floats the last finished island.
public sealed class FairBuildings : AFairKeepsake
{
    readonly List<Image> _buildings = [];
    Image _island = null!;

    protected override void Show(PlayerRecord record)
    {
        var latest = FindLatest(record);
        for (var i = 0; i < _buildings.Count; i++)
            Show(_buildings[i], latest.Count > i ? $"merge/{DataManager.I.GetMergeElementData(latest[i])!.imageName}" : null);
        var island = record.FarthestEpisodeID;
        if (!Global.Player!.IsIslandClear(island)) island--;
        Show(_island, island > 0 ? UINewEpisode.PictureOf(island) : null);
    }

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        if (FindLatest(record) is [var latest, ..] && !FindLatest(before).Contains(latest)) Cheer(_buildings[0].Node);
    }

    static void Show(Image image, string? path) => Show(image.Node, image, path is null ? null : Picture.Get(path));

    /// Those of the island in hand, and behind them those of the one before.
    static List<int> FindLatest(PlayerRecord record)
    {
        var island = record.mergeData;
        var standing = island.mergeBaseElementDataList.OrderByDescending(static element => element.UID).Select(static element => element.ID)
            .Intersect(FindBuildings(island.currentEpisodeID));
        return [.. standing.Union(FindBuildings(record.IsBuildingAgain ? record.FarthestEpisodeID : island.currentEpisodeID - 1).Reverse())];
    }

    static IEnumerable<int> FindBuildings(int episodeID)
    {
        var tables = Global.MergeHost.MergeChains;
        return tables.GetGoals(episodeID).Select(goal => tables.GetGoalElementID(goal.lockedGoalElementID));
    }
}
