namespace Fernwick;

/// Presents beside the way to the next level, part of a season's decoration. A touch leads to the island, where the animals leave theirs.
public sealed class FairPresents : Component
{
    readonly List<Node> _places = [];

    public bool TryOpen(Vector2 position)
    {
        if (Global.Player?.IsOpenContents(ContentsOpenType.Merge) is not true
            || !_places.Exists(place => place.Rect!.WorldBox.Contains(position))) return false;
        IslandProgress.GoThere();
        return true;
    }
}
