namespace Fernwick;

/// <summary>A thing that a building site still wants, and how much of it the player has. Two things of a stage make one of the next.</summary>
public sealed class MergeWish
{
    public required uint SiteUID { get; init; }
    public required int ElementID { get; init; }

    /// <summary>`Worth`: size of the wished thing. `Owned`: size of all things that the player has for this wish.
    /// Both are counted in things of stage 1.</summary>
    public required int Worth { get; init; }
    public int Owned { get; private set; }
    public bool IsLacking => Owned < Worth;

    /// <summary>True if the player has the thing itself, not only smaller things that merge into it.</summary>
    public bool IsMade { get; private set; }
    int Group => MergeIDs.GetGroupID(ElementID);

    /// <summary>Returns how many things of stage 1 make this one.</summary>
    public static int WorthOf(int elementID) => 1 << Math.Max(0, (DataManager.I.GetMergeElementData(elementID)?.Stage_Cooked ?? 1) - 1);

    /// <summary>Returns the open wishes of all sites without a cover.
    /// Each thing on the board or in the bag counts for one wish only, the smallest that can use it.</summary>
    public static List<MergeWish> FindAll(MergeData island)
    {
        var wishes = island.mergeBaseElementDataList
            .Where(site => MergeIDs.IsSite(site.ID) && island.GetMergeCoverElementData(site.coord) is null)
            .Select(static site => (Site: site, IDs: site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList ?? []))
            .OrderBy(static site => (site.IDs.Count, site.Site.coord.x, site.Site.coord.y))
            .SelectMany(static site => site.IDs.Select(id => new MergeWish { SiteUID = site.Site.UID, ElementID = id, Worth = WorthOf(id) }))
            .OrderBy(static wish => wish.Worth).ToList();

        // Begin with the largest things: afterwards, small ones can still fill the rest of a wish.
        foreach (var thing in island.mergeBaseElementDataList.OrderByDescending(static thing => thing.ID))
        {
            if (!MergeIDs.CanMergeElementID(thing.ID) || !MergeRules.IsInReach(island, thing)) continue;
            // A thing in fog must merge before a site can get it, so it counts as the next stage.
            var lowestStageID = island.GetMergeCoverElementData(thing.coord) is null ? thing.ID : thing.ID + 1;
            if (wishes.Find(wish => wish.CanUse(lowestStageID)) is not { } nearest) continue;
            nearest.Owned += WorthOf(thing.ID);
            nearest.IsMade = thing.ID == nearest.ElementID;
        }
        return wishes;
    }

    /// <summary>Returns the sites that still lack things of these groups.</summary>
    public static HashSet<uint> FindLacking(MergeData island, IEnumerable<int> groups) =>
        [.. FindAll(island).Where(wish => wish.IsLacking && groups.Contains(wish.Group)).Select(static wish => wish.SiteUID)];

    /// <summary>True if several buildings could use this thing, or what it becomes, and there isn't enough for all of them.</summary>
    public static bool IsForSeveral(MergeData island, List<MergeWish> all, int elementID)
    {
        var wishes = all.FindAll(wish => wish.ElementID >= elementID && wish.Group == MergeIDs.GetGroupID(elementID)
            && !MergeRules.WaitsForTheFirst(island, island.GetMergeBaseElementData(wish.SiteUID)!.ID));
        return wishes.Exists(static wish => wish.IsLacking) && wishes.DistinctBy(static wish => wish.SiteUID).Count() > 1;
    }

    /// <summary>Returns a wish of another site that wants the same thing as this site, and gets it first; otherwise null.</summary>
    public static MergeWish? FindBefore(MergeData island, uint siteUID)
    {
        var lacking = FindAll(island).FindAll(static wish => wish.IsLacking);
        return lacking.Where((first, place) => first.SiteUID != siteUID
            && lacking.Skip(place).Any(wish => wish.SiteUID == siteUID && wish.ElementID == first.ElementID)).FirstOrDefault();
    }

    /// <summary>Returns how much of a site's wishes was delivered or can be fulfilled now, and how much the site has wanted from the
    /// start, both in things of stage 1.</summary>
    public static (int Ready, int All) CountFor(MergeData island, MergeBaseElementData site) =>
        CountFor(island, site.ID, FindAll(island).FindAll(wish => wish.SiteUID == site.UID));

    /// <summary>`wishes`: the open wishes of this site.</summary>
    public static (int Ready, int All) CountFor(MergeData island, int siteID, List<MergeWish> wishes)
    {
        var all = MergeRules.GetWishes(island, siteID).Sum(WorthOf);
        return (all - wishes.Sum(static wish => wish.Worth - wish.Owned), all);
    }

    /// <summary>Returns true if a thing can help to fulfil this wish, by itself or after merges. `lowestStageID`: ID of the thing, or of its next
    /// stage if it lies in fog and must merge first.</summary>
    bool CanUse(int lowestStageID) => IsLacking && lowestStageID <= ElementID && MergeIDs.GetGroupID(lowestStageID) == Group;
}
