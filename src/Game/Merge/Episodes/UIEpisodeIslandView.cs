namespace Fernwick;

/// A finished island as it stands now: whoever touches a building hears who is at home there, and whoever has built all islands can build it once more.
/// Its parameter is the episode.
public sealed class UIEpisodeIslandView : APopup
{
    /// From one building's hop to the next one's.
    const float HopSeconds = 1.6f;

    Text _islandTitle = null!;
    UIMergeIsland _island = null!;
    Node _again = null!;
    UIRewardRow _prize = null!;
    Routine? _invitation;

    public override PopupID PopupID => PopupID.EpisodeIslandView;

    protected override void OnUISetInfo()
    {
        var episode = (int)GetParam()!;
        _islandTitle.Value = StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name");
        _island.SetInfo(episode, true);
        _again.Active = EpisodeRules.CanBuildAgain(Global.Player!.Record);
        _prize.SetInfo(DataManager.I.GetRewardData(DataManager.I.GetEpisodeData(episode)!.againRewardID));
        foreach (var (landmark, goal) in _island.Landmarks.Zip(Global.MergeHost.MergeChains.GetGoals(episode)))
        {
            var group = MergeIDs.GetGroupID(Global.MergeHost.MergeChains.GetGoalElementID(goal.lockedGoalElementID));
            landmark.Node.Require<UIButton>().Click += () =>
            {
                _invitation?.Stop();
                UIMergeIsland.Hop(landmark.Node);
                UIMsgModeless.Show(Greet(episode, group), landmark.Node, DirectionFlag.Top, $"UIEpisodeIslandView.{group}");
            };
        }
    }

    /// Who lives there says what they have written once.
    static string Greet(int episode, int building)
    {
        var (texts, letter) = (StringDataManager.I, $"merge_element.{episode}.0.letter.{building}");
        var words = texts.GetString(texts.ContainsID(letter) ? letter : "episode_roadmap.island_view.hello");
        return $"<color=#A8602C>{texts.GetString($"merge_element.{episode}.0.name.{building}")}</color>\n{words}";
    }

    void OnBtnAgain()
    {
        var episode = (int)GetParam()!;
        Pop();
        if (Global.MergePlay.IsMergeMode?.Invoke() is true) Global.MergePlay.BuildAgain(episode);
        else if (PageManager.I.GetCurrPageData()?.Page is IWayToMerge way)
        {
            Global.MergePlay.ChosenIsland = episode;
            way.GoToMerge();
        }
    }

    protected override void OnUIPushAfterFade() => _invitation = StartRoutine(ProcessInvitation());

    /// One building after the other shows that it can be touched.
    IEnumerator<Wait> ProcessInvitation()
    {
        while (true)
            foreach (var landmark in _island.Landmarks)
            {
                yield return Wait.Seconds(HopSeconds);
                UIMergeIsland.Hop(landmark.Node);
            }
    }
}
