namespace Fernwick;

/// What stands on the merge board. It shows one record of the player's, and its view draws it.
public abstract class AMergeElement : Component
{
    public int ID { get; private set; }
    public uint UID { get; private set; }

    /// Its own cell; a large one stands on others too, and each of them refers to it.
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

    /// Its cells know how far in front it stands.
    public virtual void UpdateSortingOrder() => View?.SetSortingOrder();

    /// Puts the hint on it.
    public abstract void RecommendMerge();

    /// Each cell of a large element may ask for it.
    public new void Destroy()
    {
        (ID, UID, Coord) = (0, 0, Coord.none);
        Node.Destroy();
    }
}
