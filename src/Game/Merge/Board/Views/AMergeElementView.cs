namespace Fernwick;

/// <summary>Draws an element of the merge board. Its pictures take their sorting order from the cells on which they stand.</summary>
public abstract class AMergeElementView : Component
{
    /// <summary>Pictures of a large element that belong to another cell of the element.</summary>
    public sealed class OffsetData
    {
        public Coord offset;
        public Node[] spritesParents = [];
    }

    readonly record struct SpriteRendererInfo(Drawable SpriteRenderer, Coord Offset, int SortingOrder);

    readonly OffsetData[] _offsetDatas = [];
    readonly List<SpriteRendererInfo> _spriteRendererInfos = [];

    public int ID { get; private set; }
    public uint UID { get; private set; }
    public int EpisodeID { get; private set; }
    public Coord Coord { get; private set; }

    protected static MergePlay MergePlay => Global.MergePlay;

    protected override void OnCreate()
    {
        foreach (var drawable in Node.FindAll<Drawable>())
        {
            var offset = Array.Find(_offsetDatas,
                data => Array.Exists(data.spritesParents, parent => drawable.Node == parent || drawable.Node.IsBelow(parent)))?.offset ?? Coord.zero;
            _spriteRendererInfos.Add(new(drawable, offset, drawable.SortingOrder));
        }
    }

    protected void SetInfo(int id, uint uid, int episodeID) => (ID, UID, EpisodeID) = (id, uid, episodeID);
    public void SetCoord(Coord coord) => Coord = coord;

    public void SetSortingOrder()
    {
        var board = MergeManager.I.Board;
        foreach (var info in _spriteRendererInfos)
            info.SpriteRenderer.SortingOrder = ((board.GetCell(Coord + info.Offset) ?? board.GetCell(Coord))?.SortingOrder ?? 0) + info.SortingOrder;
    }

    /// <summary>Changes only pictures in `SortingLayers.BE` or above.
    /// Pictures in lower layers, such as falling stars behind a building, stay behind the ground.</summary>
    public void SetSortingLayer(int layer)
    {
        foreach (var info in _spriteRendererInfos)
            if (info.SpriteRenderer.SortingLayer >= SortingLayers.BE) info.SpriteRenderer.SortingLayer = layer;
    }

    /// <summary>Sets the layer that decides which cameras draw the element.</summary>
    public void ChangeLayer(int layer) => Node.SetLayer(layer);

    /// <summary>True if an opaque part of a picture lies at this point.
    /// The light around an element doesn't count: it also covers the next cells.</summary>
    public bool IsTouched(Vector2 worldPosition)
    {
        foreach (var info in _spriteRendererInfos)
            if (info.SpriteRenderer is Sprite { IsActive: true, Glows: false } sprite
                && sprite.HitsPicture(sprite.Node.ToLocal(worldPosition))) return true;
        return false;
    }
}
