namespace Fernwick;

/// The island is finished: its buildings hop, and everyone is glad.
public sealed class UINoneReward : APopup
{
    const float HopStep = 0.12f;

    Text _titleText = null!;
    Image _background = null!, _island = null!;
    TweenAnimation _bubble = null!;

    /// From left to right.
    readonly List<Image> _landmarks = [];

    public override PopupID PopupID => PopupID.NoneReward;

    protected override void OnUISetInfo()
    {
        var episode = Global.MergeSystemLocalLogic.MergeInfo.currentEpisodeID;
        _titleText.Value = StringDataManager.I.GetString("merge_board.island_ready", StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name"));
        var scene = DataManager.I.GetEpisodeData(episode)!.scene;
        _background.Picture = Picture.Get($"merge/scenes/background_{scene}");
        _island.Picture = Picture.Get($"merge/scenes/island_{scene}");
        var goals = Global.MergeManagerForFakeServer.MergeDataManager.GetGoals(episode);
        for (var i = 0; i < _landmarks.Count; i++)
        {
            _landmarks[i].Node.Active = i < goals.Count;
            if (i < goals.Count) _landmarks[i].Picture = Picture.Get($"merge/{DataManager.I.GetMergeElementData(Global.MergeManagerForFakeServer.MergeDataManager.GetGoalElementID(goals[i].lockedGoalElementID))?.imageName}");
        }
    }

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_common_complete");
        StartRoutine(ProcessHop());
    }

    IEnumerator<Wait> ProcessHop()
    {
        _bubble.Node.Scale = Vector2.Zero;
        yield return Wait.Seconds(0.4f);
        foreach (var landmark in _landmarks)
        {
            Hop(landmark.Node);
            yield return Wait.Seconds(HopStep);
        }
        yield return Wait.Seconds(0.3f);
        _bubble.Restart();
    }

    static void Hop(Node node)
    {
        var home = node.Position;
        node.Sequence().Append(node.MoveTo(home + new Vector2(0, 46), 0.14f).Ease(Ease.OutQuad)).Append(node.MoveTo(home, 0.16f).Ease(Ease.InQuad))
            .Append(node.ScaleTo(new Vector2(1.1f, 0.9f), 0.06f)).Append(node.ScaleTo(1, 0.16f).Ease(Ease.OutBack));
    }
}
