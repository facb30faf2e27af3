namespace Fernwick;

/// A thing that a building site still wants, and how much of it lies there already: in things of the first stage, since each stage is two of
/// the one before.
public sealed class MergeWish
{
    public required uint SiteUID { get; init; }
    public required int ElementID { get; init; }
    public required int Worth { get; init; }
    public int There { get; private set; }
    public bool IsLacking => There < Worth;

    /// The thing itself lies free, and not only what merges into it.
    public bool IsMade { get; private set; }
    int Group => MergeIDs.GetGroupID(ElementID);

    /// In things of the first stage.
    public static int WorthOf(int elementID) => 1 << Math.Max(0, (DataManager.I.GetMergeElementData(elementID)?.Stage_Cooked ?? 1) - 1);

    /// Of all sites that take something. Each thing on the lawn or in the bag counts once, for the wish that is nearest.
    public static List<MergeWish> FindAll(MergeData island)
    {
        var wishes = island.mergeBaseElementDataList
            .Where(site => MergeIDs.IsSite(site.ID) && island.GetMergeCoverElementData(site.coord) is null)
            .Select(static site => (Site: site, IDs: site.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList ?? []))
            .OrderBy(static site => (site.IDs.Count, site.Site.coord.x, site.Site.coord.y))
            .SelectMany(static site => site.IDs.Select(id => new MergeWish { SiteUID = site.Site.UID, ElementID = id, Worth = WorthOf(id) }))
            .OrderBy(static wish => wish.Worth).ToList();

        // The largest come first: no wish is left with room for half a thing.
        foreach (var thing in island.mergeBaseElementDataList.OrderByDescending(static thing => thing.ID))
        {
            if (!MergeIDs.CanMergeElementID(thing.ID) || !MergeRules.IsInReach(island, thing)) continue;
            // What lies in fog has to merge before it can be brought.
            var least = island.GetMergeCoverElementData(thing.coord) is null ? thing.ID : thing.ID + 1;
            if (wishes.Find(wish => wish.CanUse(least)) is not { } nearest) continue;
            nearest.There += WorthOf(thing.ID);
            nearest.IsMade = thing.ID == nearest.ElementID;
        }
        return wishes;
    }

    /// The sites for which not all lies there yet, of the things of these groups.
    public static HashSet<uint> FindLacking(MergeData island, IEnumerable<int> groups) =>
        [.. FindAll(island).Where(wish => wish.IsLacking && groups.Contains(wish.Group)).Select(static wish => wish.SiteUID)];

    /// More than one building has use for it, or for what it becomes, and not all of them get enough.
    public static bool IsForSeveral(MergeData island, List<MergeWish> all, int elementID)
    {
        var wishes = all.FindAll(wish => wish.ElementID >= elementID && wish.Group == MergeIDs.GetGroupID(elementID)
            && !MergeRules.WaitsForTheFirst(island, island.GetMergeBaseElementData(wish.SiteUID)!.ID));
        return wishes.Exists(static wish => wish.IsLacking) && wishes.DistinctBy(static wish => wish.SiteUID).Count() > 1;
    }

    /// What another site gets first of the things that this one lacks, too.
    public static MergeWish? FindBefore(MergeData island, uint siteUID)
    {
        var lacking = FindAll(island).FindAll(static wish => wish.IsLacking);
        return lacking.Where((first, place) => first.SiteUID != siteUID
            && lacking.Skip(place).Any(wish => wish.SiteUID == siteUID && wish.ElementID == first.ElementID)).FirstOrDefault();
    }

    /// Of all that a site has asked for: what it has got is there, too.
    public static (int There, int All) CountFor(MergeData island, MergeBaseElementData site) =>
        CountFor(island, site.ID, FindAll(island).FindAll(wish => wish.SiteUID == site.UID));

    /// wishes: those that the site still has.
    public static (int There, int All) CountFor(MergeData island, int siteID, List<MergeWish> wishes)
    {
        var all = MergeRules.GetWishes(island, siteID).Sum(WorthOf);
        return (all - wishes.Sum(static wish => wish.Worth - wish.There), all);
    }

    /// least: the least thing that it can be brought as.
    bool CanUse(int least) => IsLacking && least <= ElementID && MergeIDs.GetGroupID(least) == Group;
}
