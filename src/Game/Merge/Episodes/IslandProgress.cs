namespace Fernwick;

/// Of the building that lacks least of what it wants. Levels alone don't build it, so it isn't shown around them.
public sealed class IslandProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;

    public override State? Of(PlayerView player) =>
        FindNearest(player) is var (_, brought, all) ? new(brought, all, Picture.Get("icons/merge_board")) : null;

    public override bool IsAhead(PlayerView player) => IsNear(player);

    public override State? AheadOf(PlayerView player) =>
        base.AheadOf(player) is { } state ? state with { IsBegun = true, Words = DescribeNearest(player)! } : null;

    public override void Open() => (PageManager.I.GetCurrPageData()?.Page as IWayToMerge)?.GoToMerge();

    /// A single thing of a high stage may take hundreds of taps: nobody is told how little is missing when that can't be had today, with what there
    /// is and once as much as comes back.
    static bool IsNear(PlayerView player) => FindNearest(player) is var (site, _, _)
        && CountEnergyFor(site, player.Record.mergeData) <= player.GetEnergy() + Refillable.Energy.GetMax(player.Record);

    /// A thing of the first stage costs about one.
    static int CountEnergyFor(int siteID, MergeData island)
    {
        var (there, all) = MergeWish.CountFor(island, island.GetMergeBaseElementData(siteID)!);
        return all - there;
    }

    /// "Honey mill: 2 more things!" The last one is named, unless it only has to be brought. None while it is far.
    public static string? DescribeNearest(PlayerView player)
    {
        if (!IsNear(player) || FindNearest(player) is not var (site, brought, all)) return null;
        var island = player.MergeData!.currentEpisodeID;
        var building = MergeTitles.GetMergeElementTitle(island, Global.MergeHost.MergeChains.GetGoalElementID(site));
        if (CountEnergyFor(site, player.Record.mergeData) == 0) return StringDataManager.I.GetString("merge_board.all_there", building);
        if (all - brought > 1) return StringDataManager.I.GetString("merge_board.nearest_building", all - brought, building);
        var last = player.Record.mergeData.GetMergeBaseElementData(site)!.GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList[0];
        return StringDataManager.I.GetString("merge_board.last_thing", building, MergeTitles.GetMergeElementName(island, last));
    }

    /// The locked building that takes the least energy, and how much of what it wants it has.
    static (int ElementID, int Brought, int All)? FindNearest(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Merge)) return null;
        (int ElementID, int Brought, int All)? nearest = null;
        var least = int.MaxValue;
        var island = player.Record.mergeData;
        foreach (var goal in Global.MergeHost.MergeChains.GetGoals(player.MergeData!.currentEpisodeID))
        {
            if (island.GetMergeBaseElementData(goal.lockedGoalElementID)?.GetSpecialProperty<MEP_ConsumeElementID>() is not { } wish) continue;
            var (all, brought) = (goal.consumeElementIDs.Length, goal.consumeElementIDs.Length - wish.consumeElementIDList.Count);
            // Those that have nothing yet are plans.
            if (brought <= 0 || CountEnergyFor(goal.lockedGoalElementID, island) is var cost && cost >= least) continue;
            (least, nearest) = (cost, (goal.lockedGoalElementID, brought, all));
        }
        return nearest;
    }
}
