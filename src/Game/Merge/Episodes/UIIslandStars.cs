namespace Fernwick;

/// One for each time that an island was built once more.
public sealed class UIIslandStars : Component
{
    readonly List<Node> _stars = [];

    public void SetInfo(int episodeID)
    {
        var count = Global.Player?.Record.CountIslandStars(episodeID) ?? 0;
        for (var i = 0; i < _stars.Count; i++) _stars[i].Active = i < count;
    }
}
