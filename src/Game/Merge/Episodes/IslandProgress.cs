namespace Fernwick;

/// Of the building that lacks least of what it wants. Levels alone don't build it, so it isn't shown around them.
public sealed class IslandProgress : ALevelProgress
{
    public override bool IsFor(int levelCategoryID) => false;

    public override State? Of(PlayerView player)
    {
        if (!player.IsOpenContents(ContentsOpenType.Merge)) return null;
        State? nearest = null;
        foreach (var goal in Global.MergeHost.MergeChains.GetGoals(player.CurrentEpisodeID))
        {
            var site = player.Record.mergeData.GetMergeBaseElementData(goal.lockedGoalElementID);
            if (site?.GetSpecialProperty<MEP_ConsumeElementID>() is not { } wish) continue;
            var (all, brought) = (goal.consumeElementIDs.Length, goal.consumeElementIDs.Length - wish.consumeElementIDList.Count);
            // Those that have nothing yet are plans.
            if (brought <= 0 || nearest is { } best && brought * best.Goal <= best.Value * all) continue;
            nearest = new(brought, all, Picture.Get("icons/merge_board"));
        }
        return nearest;
    }
}
