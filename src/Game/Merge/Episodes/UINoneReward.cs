namespace Fernwick;

/// <summary>Celebrates a finished island: its buildings jump.</summary>
public sealed class UINoneReward : APopup
{
    const float HopStep = 0.12f;

    Text _titleText = null!, _words = null!;
    UIMergeIsland _island = null!;
    TweenAnimation _bubble = null!;

    /// <summary>Shown when the very last island is finished.</summary>
    Node _finale = null!;

    public override PopupID PopupID => PopupID.NoneReward;

    protected override void OnUISetInfo()
    {
        var episode = Global.MergePlay.MergeInfo.currentEpisodeID;
        _titleText.Value = StringDataManager.I.GetString("merge_board.island_ready",
            StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name"));
        var player = Global.Player!;
        _words.Value = StringDataManager.I.GetString(!player.HasBuiltAllIslands ? "merge_board.popup.clear.0.0.desc.1"
            : player.Record.IsBuildingAgain ? "merge_board.island_ready_again" : "merge_board.all_islands_ready", Episodes.GetLastEpisodeID());
        _finale.Active = player.HasBuiltLastIsland;
        _island.SetInfo(episode, true);
    }

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_common_complete");
        StartRoutine(ProcessHop());
    }

    /// <summary>Lets the buildings jump from left to right.</summary>
    IEnumerator<Wait> ProcessHop()
    {
        _bubble.Node.Scale = Vector2.Zero;
        yield return Wait.Seconds(0.4f);
        foreach (var landmark in _island.Landmarks.OrderBy(static landmark => landmark.Node.Position.X))
        {
            UIMergeIsland.Hop(landmark.Node);
            yield return Wait.Seconds(HopStep);
        }
        yield return Wait.Seconds(0.3f);
        _bubble.Restart();
    }
}
