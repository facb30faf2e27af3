namespace Fernwick;

/// <summary>Shows finished buildings around the fair, and the last finished island in its sky.</summary>
public sealed class FairBuildings : AFairKeepsake
{
    readonly List<Node> _places = [];
    readonly List<Image> _buildings = [];
    Image _island = null!;

    protected override void Show(PlayerRecord record)
    {
        foreach (var (i, (id, episode)) in FindStanding(record, out _).Index())
            Show(_places[i], _buildings[i], id == 0 ? null
                : Picture.Get(IslandLight.In($"merge/{DataManager.I.GetMergeElementData(id)!.imageName}", IslandLight.Of(record, episode).Building)));
        var island = record.FarthestEpisodeID;
        if (!Global.Player!.IsIslandClear(island)) island--;
        Show(_island.Node, _island, island > 0 ? Picture.Get(UINewEpisode.PictureOf(island)) : null);
    }

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        var (standing, stood) = (FindStanding(record, out var isCrowded), FindStanding(before, out var wasCrowded));
        foreach (var (place, (now, old)) in _places.Zip(standing.Zip(stood)))
            if (now != old && now.ID != 0) Cheer(place);
        // Say where buildings without a place can be seen, because players would miss the first one that has gone.
        if (isCrowded && !wasCrowded) ToastManager.I.Show(StringDataManager.I.GetString("lobby.buildings_on_map"));
    }

    /// <summary>Returns the building in each place. Each new building takes the next place in turn, even from an older building. Older buildings then
    /// move to places that are still free. `isCrowded`: at least one building has no place any more.</summary>
    (int ID, int Episode)[] FindStanding(PlayerRecord record, out bool isCrowded)
    {
        var (tables, standing, number) = (Global.MergeHost.MergeChains, new (int ID, int Episode)[_places.Count], 0);
        var displaced = new Stack<(int, int)>();
        for (var episode = 1; episode <= record.FarthestEpisodeID; episode++)
            foreach (var goal in tables.GetGoals(episode))
            {
                var (id, place) = (tables.GetGoalElementID(goal.lockedGoalElementID), number++ % standing.Length);
                if (episode >= record.FarthestEpisodeID && !record.IsBuildingAgain && record.mergeData.GetMergeBaseElementData(id) is null) continue;
                if (standing[place].ID != 0) displaced.Push(standing[place]);
                standing[place] = (id, episode);
            }
        for (var i = 0; i < standing.Length; i++) if (standing[i].ID == 0 && displaced.TryPop(out var last)) standing[i] = last;
        isCrowded = displaced.Count > 0;
        return standing;
    }
}
