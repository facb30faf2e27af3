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

    /// The cells that it covers, as steps from its own.
    public abstract List<Coord> GetCoordOffsetList();

    public virtual void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID) => (ID, UID) = (elementID, uid);
    public virtual void InitAfterSetElementToBoard(MergeData mergeInfo) { }

    public void SetCoord(Coord coord)
    {
        Coord = coord;
        View?.SetCoord(coord);
        UpdateSortingOrder();
    }

    /// Its cells know how far in front it stands.
    public virtual void UpdateSortingOrder() => View?.SetSortingOrder();

    // An effect begins and ends with the view in its plain state.

    /// The hint on it, on and off.
    public abstract void RecommendMerge();
    public abstract void ResetRecommendElement();

    /// Each cell of a large element may say so.
    public new void Destroy()
    {
        (ID, UID, Coord) = (0, 0, Coord.none);
        Node.Destroy();
    }
}
