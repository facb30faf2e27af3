namespace Fernwick;

/// <summary>A star for each time that the island was built again.</summary>
public sealed class UIIslandStars : Component
{
    readonly List<Node> _stars = [];

    public void SetInfo(int episodeID)
    {
        var count = Global.Player?.Record.CountIslandStars(episodeID) ?? 0;
        for (var i = 0; i < _stars.Count; i++) _stars[i].Active = i < count;
    }
}
