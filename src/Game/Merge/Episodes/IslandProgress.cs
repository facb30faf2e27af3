namespace Fernwick;

/// <summary>The progress of the building that needs the least energy.
/// Not shown before and after levels, because winning a level builds nothing.</summary>
public sealed class IslandProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;

    public override State? Of(PlayerView player) =>
        FindNearest(player) is { } site ? new(site.Brought, site.All, Picture.Get("icons/merge_board")) : null;

    public override bool IsAhead(PlayerView player) => FindNearest(player) is { } site && IsNear(player, site);

    public override State? FindGoal(PlayerView player) =>
        base.FindGoal(player) is { } state ? state with { Urgency = Urgency.Begun, Words = DescribeNearest(player)! } : null;

    public override void Open() => GoThere();

    public static void GoThere() => (PageManager.I.GetCurrPageData()?.Page as IWayToMerge)?.GoToMerge();

    /// <summary>True if the present energy and one full refill are enough for the building. The number of missing things says little: a single one of
    /// a high stage may take hundreds of taps.</summary>
    static bool IsNear(PlayerView player, Site site) => site.Cost <= player.GetEnergy() + Refillable.Energy.GetMax(player.Record);

    /// <summary>True if at most one thing is missing, and there is enough energy for it.</summary>
    public static bool IsNearlyBuilt(PlayerView player) => FindNearest(player) is { Missing: <= 1 } site && site.Cost <= player.GetEnergy();

    /// <summary>Returns the next building if there is enough energy for everything that it lacks; otherwise null.</summary>
    public static (int SiteID, string Name)? FindAffordable(PlayerView player) =>
        FindNext(player) is var (siteID, energy) && energy <= player.GetEnergy()
            ? (siteID, NameOf(player.Record.mergeData.currentEpisodeID, siteID)) : null;

    /// <summary>Returns the building that needs the least energy, even if nothing was delivered to it yet. Leaves out buildings that lack a thing
    /// that no spawner makes. Null if there is none, and until the player's very first building is finished.</summary>
    public static (int SiteID, int Energy)? FindNext(PlayerView player)
    {
        var island = player.Record.mergeData;
        if (!player.IsBuildingIsland || MergeRules.FindFirst(island) == Global.MergeHost.MergeChains.GetGoals(1)[0].lockedGoalElementID) return null;
        var sites = MergeWish.FindAll(island).GroupBy(wish => island.mergeBaseElementDataList.Find(site => site.UID == wish.SiteUID)!.ID)
            .Where(site => !MergeRules.WaitsForTheFirst(island, site.Key) && site.All(wish => !wish.IsLacking || IsFromStall(wish)))
            .Select(site => (SiteID: site.Key, Energy: CountEnergyFor(site, island))).ToList();
        return sites.Count == 0 ? null : sites.MinBy(static site => site.Energy);

        bool IsFromStall(MergeWish wish) =>
            Global.MergeHost.MergeChains.IsMadeBySpawner(island.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID));
    }

    /// <summary>Estimates the energy for all missing things. A thing of stage 1 costs 1 energy if a spawner makes it. Otherwise it costs the energy
    /// for a merge that leaves such a thing behind.</summary>
    static int CountEnergyFor(IEnumerable<MergeWish> wishes, MergeData island)
    {
        return wishes.Sum(wish => (wish.Worth - wish.Owned) * PriceOf(wish));

        int PriceOf(MergeWish wish) =>
            Global.MergeHost.MergeChains.FindSource(island.currentEpisodeID, MergeIDs.GetGroupID(wish.ElementID)) is not { } merged ? 1
                : Math.Max(1, (int)((1 << merged.Stage_Cooked) / merged.randomGenerateElementIDs.Average(MergeWish.WorthOf)));
    }

    /// <summary>Returns a text such as "Honey mill: 2 more things!", or the name of the last missing thing.
    /// Returns null if no begun building can be finished soon.</summary>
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

    /// <summary>Describes what to do next for a building that needs no more things of a spawner.</summary>
    public static string DescribeServed(MergeData island, MergeBaseElementData site)
    {
        var wishes = MergeWish.FindAll(island).FindAll(wish => wish.SiteUID == site.UID);
        return StringDataManager.I.GetString(wishes.Exists(static wish => wish.IsLacking) ? "merge_board.stall_done"
            : wishes.TrueForAll(static wish => wish.IsMade) ? "merge_board.all_there" : "merge_board.merge_first",
            NameOf(island.currentEpisodeID, site.ID));
    }

    /// <summary>A building site with its number of delivered and of wanted things, and the energy for everything that is missing.</summary>
    readonly record struct Site(int ElementID, int Brought, int All, int Cost)
    {
        public int Missing => All - Brought;
    }

    /// <summary>Returns the begun building that needs the least energy, or null.</summary>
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
    /// <summary>Last day on which the game told the player that there is something to do on the island, or on which the player was there.</summary>
    public int calledToIslandDay;
}
