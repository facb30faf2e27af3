namespace Fernwick;

/// Of the building that lacks least of what it wants. Levels alone don't build it, so it isn't shown around them.
public sealed class IslandProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;

    public override State? Of(PlayerView player) =>
        FindNearest(player) is { } site ? new(site.Brought, site.All, Picture.Get("icons/merge_board")) : null;

    public override bool IsAhead(PlayerView player) => FindNearest(player) is { } site && IsNear(player, site);

    public override State? AheadOf(PlayerView player) =>
        base.AheadOf(player) is { } state ? state with { IsBegun = true, Words = DescribeNearest(player)! } : null;

    public override void Open() => GoThere();

    public static void GoThere() => (PageManager.I.GetCurrPageData()?.Page as IWayToMerge)?.GoToMerge();

    /// A single thing of a high stage may take hundreds of taps: nobody is told how little is missing when that can't be had today, with what there
    /// is and once as much as comes back.
    static bool IsNear(PlayerView player, Site site) => site.Cost <= player.GetEnergy() + Refillable.Energy.GetMax(player.Record);

    /// One thing at most is missing, and there is energy for it.
    public static bool IsNearlyBuilt(PlayerView player) => FindNearest(player) is { Missing: <= 1 } site && site.Cost <= player.GetEnergy();

    /// The next building, if there is energy for all that it lacks.
    public static (int SiteID, string Name)? FindAffordable(PlayerView player) =>
        FindNext(player) is var (siteID, energy) && energy <= player.GetEnergy()
            ? (siteID, NameOf(player.Record.mergeData.currentEpisodeID, siteID)) : null;

    /// The building that lacks least, begun or not, and the energy for it. None before the first one stands, which shows the island. What only comes
    /// out when things merge is no question of energy.
    public static (int SiteID, int Energy)? FindNext(PlayerView player)
    {
        var island = player.Record.mergeData;
        if (!player.IsBuildingIsland || MergeRules.FindFirst(island) == Global.MergeHost.MergeChains.GetGoals(1)[0].lockedGoalElementID) return null;
        var sites = MergeWish.FindAll(island).GroupBy(wish => island.mergeBaseElementDataList.Find(site => site.UID == wish.SiteUID)!.ID)
            .Where(site => !MergeRules.WaitsForTheFirst(island, site.Key) && site.All(wish => !wish.IsLacking || IsFromStall(wish)))
            .Select(site => (SiteID: site.Key, Energy: CountEnergyFor(site, island))).ToList();
        return sites.Count == 0 ? null : sites.MinBy(static site => site.Energy);

        bool IsFromStall(MergeWish wish) => Global.MergeHost.MergeChains.IsBrought(island.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID));
    }

    /// A thing of the first stage costs about one. What merges leave behind costs all that merges for it.
    static int CountEnergyFor(IEnumerable<MergeWish> wishes, MergeData island)
    {
        return wishes.Sum(wish => (wish.Worth - wish.There) * PriceOf(wish));

        int PriceOf(MergeWish wish) =>
            Global.MergeHost.MergeChains.FindSource(island.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID)) is not { } merged ? 1
                : Math.Max(1, (int)((1 << merged.Stage_Cooked) / merged.randomGenerateElementIDs.Average(MergeWish.WorthOf)));
    }

    /// "Honey mill: 2 more things!" The last one is named, unless it only has to be brought. None while it is far.
    public static string? DescribeNearest(PlayerView player)
    {
        if (FindNearest(player) is not { } site || !IsNear(player, site)) return null;
        var island = player.MergeData!.currentEpisodeID;
        var element = player.Record.mergeData.GetMergeBaseElementData(site.ElementID)!;
        if (site.Cost == 0) return DescribeServed(player.Record.mergeData, element);
        var building = NameOf(island, site.ElementID);
        if (site.Missing > 1) return StringDataManager.I.GetString("merge_board.nearest_building", site.Missing, building);
        var last = element.GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList[0];
        return StringDataManager.I.GetString("merge_board.last_thing", building, MergeTitles.GetMergeElementName(island, last));
    }

    static string NameOf(int island, int siteID) =>
        MergeTitles.GetMergeElementTitle(island, Global.MergeHost.MergeChains.GetGoalElementID(siteID));

    /// What comes next for a building for which enough lies there, at least of what one stall brings.
    public static string DescribeServed(MergeData island, MergeBaseElementData site)
    {
        var wishes = MergeWish.FindAll(island).FindAll(wish => wish.SiteUID == site.UID);
        return StringDataManager.I.GetString(wishes.Exists(static wish => wish.IsLacking) ? "merge_board.stall_done"
            : wishes.TrueForAll(static wish => wish.IsMade) ? "merge_board.all_there" : "merge_board.merge_first",
            NameOf(island.currentEpisodeID, site.ID));
    }

    /// A locked building, how much of what it wants it has, and the energy that the rest takes.
    readonly record struct Site(int ElementID, int Brought, int All, int Cost)
    {
        public int Missing => All - Brought;
    }

    /// What takes the least energy. Where nothing has been brought yet, it is a plan.
    static Site? FindNearest(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Merge)) return null;
        Site? nearest = null;
        var island = player.Record.mergeData;
        var wishes = MergeWish.FindAll(island);
        foreach (var goal in Global.MergeHost.MergeChains.GetGoals(player.MergeData!.currentEpisodeID))
        {
            if (island.GetMergeBaseElementData(goal.lockedGoalElementID) is not { } locked
                || locked.GetSpecialProperty<MEP_ConsumeElementID>() is not { } wanted) continue;
            var (all, missing) = (goal.consumeElementIDs.Length, wanted.consumeElementIDList.Count);
            if (missing == all) continue;
            var site = new Site(locked.ID, all - missing, all, CountEnergyFor(wishes.Where(wish => wish.SiteUID == locked.UID), island));
            if (nearest is not { } best || site.Cost < best.Cost) nearest = site;
        }
        return nearest;
    }
}

public sealed partial class PlayerNotes
{
    /// When the player was last called to the island, or there: the day of their calendar.
    public int calledToIslandDay;
}
