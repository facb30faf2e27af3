namespace Fernwick;

/// <summary>Tells what a building site still needs, and how the player gets it.</summary>
public sealed class SiteNeeds(MergeData island, MergeBaseElementData site)
{
    /// <summary>Most kinds of missing things with which the text about a site still has room to name another
    /// building that gets one of them first.</summary>
    const int MostKindsWithMoreText = 2;

    readonly List<MergeWish> _wishes = MergeWish.FindAll(island).FindAll(wish => wish.SiteUID == site.UID);

    static MergeChains Tables => Global.MergeHost.MergeChains;
    static StringDataManager Texts => StringDataManager.I;

    public int BuildingID => Tables.GetGoalElementID(site.ID);
    public string NameOfBuilding => NameOf(BuildingID);

    /// <summary>Wishes for things that must still be made. The player has at most smaller things that merge into them.</summary>
    public List<MergeWish> Unmade => _wishes.FindAll(static wish => !wish.IsMade);

    /// <summary>Returns a thing that the site wants, if possible one for which the player lacks something; null if the site wants nothing.</summary>
    public int? FindWantedID() => _wishes.OrderByDescending(static wish => wish.IsLacking).FirstOrDefault()?.ElementID;

    /// <summary>Returns the slots of the spawners that make what the player lacks.</summary>
    public List<int> FindSpawnerSlots() => Unmade.FindAll(static wish => wish.IsLacking)
        .Select(wish => Tables.FindSpawnerGroupID(island.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID)))
        .Distinct().Where(static group => group != 0).Select(island.GetMergeSpawnerIndex).ToList();

    /// <summary>Returns the text about the site: the things that must still be made, the merges that bring them, and another building that gets one
    /// of them first. If the spawners have nothing more to make, the text says what to merge or to bring.</summary>
    public string Describe()
    {
        var unmade = Unmade;
        if (FindSpawnerSlots().Count == 0)
            return unmade.Count == 0 && _wishes.Find(wish => LiesOpen(wish.ElementID)) is { } ready
                ? Texts.GetString("merge_board.ready_to_bring", NameOf(ready.ElementID))
                : Texts.GetString($"merge_board_element_info.popup.main.0.0.desc.{(unmade.Count > 0 ? 7 : 6)}");
        var things = unmade.Select(wish => NameOf(wish.ElementID)).Distinct().ToList();
        var needed = Texts.GetString("merge_board.still_needed", string.Join(", ", things));
        var source = unmade.Where(static wish => wish.IsLacking).Select(wish => DescribeSource(wish.ElementID))
            .FirstOrDefault(static words => words != "");
        if (source is not null) needed += $"\n{source}";
        return things.Count > MostKindsWithMoreText || MergeWish.FindBefore(island, site.UID) is not { } first ? needed
            : $"{needed}\n{Texts.GetString("merge_board.first_in_line", NameOf(first.ElementID),
                NameOf(Tables.GetGoalElementID(island.GetMergeBaseElementData(first.SiteUID)!.ID)))}";
    }

    string NameOf(int elementID) => MergeTitles.GetMergeElementName(island.currentEpisodeID, elementID);

    /// <summary>True if a thing with this ID lies on the board without a cover.</summary>
    bool LiesOpen(int elementID) => island.mergeBaseElementDataList.Exists(thing => thing.ID == elementID
        && island.mergeBoardData.GetCellData(thing.coord) is { coverElementUID: 0 });

    /// <summary>Names the merge that leaves this element behind. Returns an empty text if the element comes from a spawner.</summary>
    string DescribeSource(int elementID) =>
        Tables.FindSource(island.currentEpisodeID, MergeIDs.GetGroupID(elementID)) is not { } merged ? ""
            : Texts.GetString("merge_board.left_by_merges",
                Texts.GetString($"merge_element.{island.currentEpisodeID}.0.name.{MergeIDs.GetGroupID(elementID)}"), NameOf(merged.ID));
}
