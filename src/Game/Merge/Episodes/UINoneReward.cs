namespace Fernwick;

/// The island is finished: its buildings hop, and everyone is glad.
public sealed class UINoneReward : APopup
{
    const float HopStep = 0.12f;

    Text _titleText = null!;
    UIMergeIsland _island = null!;
    TweenAnimation _bubble = null!;

    public override PopupID PopupID => PopupID.NoneReward;

    protected override void OnUISetInfo()
    {
        var episode = Global.MergePlay.MergeInfo.currentEpisodeID;
        _titleText.Value = StringDataManager.I.GetString("merge_board.island_ready",
            StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name"));
        _island.SetInfo(episode, true);
    }

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_common_complete");
        StartRoutine(ProcessHop());
    }

    /// From left to right.
    IEnumerator<Wait> ProcessHop()
    {
        _bubble.Node.Scale = Vector2.Zero;
        yield return Wait.Seconds(0.4f);
        foreach (var landmark in _island.Landmarks.OrderBy(static landmark => landmark.Node.Position.X))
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
