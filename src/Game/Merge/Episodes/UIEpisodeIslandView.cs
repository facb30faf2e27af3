namespace Fernwick;

/// A finished island as it stands now: whoever touches a building hears its name. Its parameter is the episode.
public sealed class UIEpisodeIslandView : APopup
{
    Text _islandTitle = null!;
    UIMergeIsland _island = null!;

    public override PopupID PopupID => PopupID.EpisodeIslandView;

    protected override void OnUISetInfo()
    {
        var episode = (int)GetParam()!;
        _islandTitle.Value = StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name");
        _island.SetInfo(episode, true);
        foreach (var (landmark, goal) in _island.Landmarks.Zip(Global.MergeHost.MergeChains.GetGoals(episode)))
        {
            var group = MergeIDs.GetMergeElementGroupID(Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID));
            landmark.Node.Require<UIButton>().Click += () =>
            {
                UIMergeIsland.Hop(landmark.Node);
                UIMsgModeless.Show(StringDataManager.I.GetString($"merge_element.{episode}.0.name.{group}"), landmark.Node, DirectionFlag.Top,
                    $"UIEpisodeIslandView.{group}");
            };
        }
    }
}
