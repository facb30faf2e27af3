namespace Fernwick;

/// <summary>Base of everything that lies on the merge board: elements and covers. Each one stands for an entry in the player's record.</summary>
public abstract class AMergeElement : Component
{
    public int ID { get; private set; }
    public uint UID { get; private set; }

    /// <summary>The element's own cell. A large element covers further cells, which also refer to the element.</summary>
    public Coord Coord { get; private set; } = Coord.none;

    protected static MergePlay MergePlay => Global.MergePlay;

    public abstract AMergeElementView? View { get; }

    public virtual void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID) => (ID, UID) = (elementID, uid);

    public void SetCoord(Coord coord)
    {
        Coord = coord;
        View?.SetCoord(coord);
        UpdateSortingOrder();
    }

    /// <summary>Takes the sorting order from the cells that the element covers.</summary>
    public virtual void UpdateSortingOrder() => View?.SetSortingOrder();

    /// <summary>Highlights the element as a hint.</summary>
    public abstract void RecommendMerge();

    /// <summary>Destroys the element. May be called several times, once for each cell of a large element.</summary>
    public new void Destroy()
    {
        (ID, UID, Coord) = (0, 0, Coord.none);
        Node.Destroy();
    }
}
