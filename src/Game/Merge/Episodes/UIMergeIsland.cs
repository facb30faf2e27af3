namespace Fernwick;

/// An island from afar, with its buildings or the sites for them.
public sealed class UIMergeIsland : Component
{
    Image _background = null!, _left = null!, _right = null!, _farLeft = null!, _farRight = null!, _island = null!;
    readonly List<Image> _landmarks = [];

    public IReadOnlyList<Image> Landmarks => _landmarks;

    public void SetInfo(int episodeID, bool isBuilt)
    {
        var (scene, tables) = (DataManager.I.GetEpisodeData(episodeID)!.scene, Global.MergeHost.MergeChains);
        _background.Picture = Picture.Get($"merge/scenes/background_{scene}");
        _left.Picture = Picture.Get($"{_background.Picture}_left");
        _right.Picture = Picture.Get($"{_background.Picture}_right");
        _farLeft.Picture = Picture.Get($"{_background.Picture}_far_left");
        _farRight.Picture = Picture.Get($"{_background.Picture}_far_right");
        _island.Picture = Picture.Get($"merge/scenes/island_{scene}");
        var goals = tables.GetGoals(episodeID);
        for (var i = 0; i < _landmarks.Count; i++)
        {
            _landmarks[i].Node.Active = i < goals.Count;
            if (i >= goals.Count) continue;
            var site = goals[i].lockedGoalElementID;
            _landmarks[i].Picture =
                Picture.Get($"merge/{DataManager.I.GetMergeElementData(isBuilt ? tables.GetGoalElementID(site) : site)?.imageName}");
        }
    }

    public static void Hop(Node node)
    {
        if (node.World.Tweens.IsPlaying(node)) return;
        var home = node.Position;
        node.Sequence().Append(node.MoveTo(home + new Vector2(0, 46), 0.14f).Ease(Ease.OutQuad)).Append(node.MoveTo(home, 0.16f).Ease(Ease.InQuad))
            .Append(node.ScaleTo(new Vector2(1.1f, 0.9f), 0.06f)).Append(node.ScaleTo(1, 0.16f).Ease(Ease.OutBack));
    }
}
