namespace Fernwick;

/// <summary>An island from afar, with its buildings or the sites for them.</summary>
public sealed class UIMergeIsland : Component
{
    Image _background = null!, _left = null!, _right = null!, _farLeft = null!, _farRight = null!, _island = null!;
    readonly List<Image> _landmarks = [];

    public IReadOnlyList<Image> Landmarks => _landmarks;

    public void SetInfo(int episodeID, bool isBuilt)
    {
        var (scene, light, tables) = (DataManager.I.GetEpisodeData(episodeID)!.scene, IslandLight.Of(episodeID), Global.MergeHost.MergeChains);
        _background.Picture = PictureOf("background");
        _left.Picture = PictureOf("background", "_left");
        _right.Picture = PictureOf("background", "_right");
        _farLeft.Picture = PictureOf("background", "_far_left");
        _farRight.Picture = PictureOf("background", "_far_right");
        _island.Picture = PictureOf("island");
        var goals = tables.GetGoals(episodeID);
        for (var i = 0; i < _landmarks.Count; i++)
        {
            _landmarks[i].Node.Active = i < goals.Count;
            if (i >= goals.Count) continue;
            var site = goals[i].lockedGoalElementID;
            var image = DataManager.I.GetMergeElementData(isBuilt ? tables.GetGoalElementID(site) : site)?.imageName;
            _landmarks[i].Picture = Picture.Get(IslandLight.In($"merge/{image}", light.Building));
        }

        Picture PictureOf(string part, string side = "") => Picture.Get(IslandLight.In($"merge/scenes/{part}_{scene}{side}", light.Landscape));
    }

    public static void Hop(Node node)
    {
        if (node.World.Tweens.IsPlaying(node)) return;
        var home = node.Position;
        node.Sequence().Append(node.MoveTo(home + new Vector2(0, 46), 0.14f).Ease(Ease.OutQuad)).Append(node.MoveTo(home, 0.16f).Ease(Ease.InQuad))
            .Append(node.ScaleTo(new Vector2(1.1f, 0.9f), 0.06f)).Append(node.ScaleTo(1, 0.16f).Ease(Ease.OutBack));
    }
}
