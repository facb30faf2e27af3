namespace Fernwick;

/// Around the fair stand the buildings that the player has finished, and in its sky floats the last finished island.
public sealed class FairBuildings : AFairKeepsake
{
    readonly List<Node> _places = [];
    readonly List<Image> _buildings = [];
    Image _island = null!;

    protected override void Show(PlayerRecord record)
    {
        foreach (var (i, (id, episode)) in FindStanding(record).Index())
            Show(_places[i], _buildings[i], id == 0 ? null
                : Picture.Get(IslandLight.In($"merge/{DataManager.I.GetMergeElementData(id)!.imageName}", IslandLight.Of(record, episode).Building)));
        var island = record.FarthestEpisodeID;
        if (!Global.Player!.IsIslandClear(island)) island--;
        Show(_island.Node, _island, island > 0 ? Picture.Get(UINewEpisode.PictureOf(island)) : null);
    }

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        foreach (var (place, (now, old)) in _places.Zip(FindStanding(record).Zip(FindStanding(before))))
            if (now != old && now.ID != 0) Cheer(place);
    }

    /// What stands in each place. A building keeps its own until the one that comes so many later is finished.
    (int ID, int Episode)[] FindStanding(PlayerRecord record)
    {
        var (tables, standing, number) = (Global.MergeHost.MergeChains, new (int, int)[_places.Count], 0);
        for (var episode = 1; episode <= record.FarthestEpisodeID; episode++)
            foreach (var goal in tables.GetGoals(episode))
            {
                var (id, place) = (tables.GetGoalElementID(goal.lockedGoalElementID), number++ % standing.Length);
                if (episode < record.FarthestEpisodeID || record.IsBuildingAgain || record.mergeData.GetMergeBaseElementData(id) is not null)
                    standing[place] = (id, episode);
            }
        return standing;
    }
}
