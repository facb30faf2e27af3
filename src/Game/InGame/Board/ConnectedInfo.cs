namespace Fernwick;

/// A neighbour that an element is joined with.
public sealed class ConnectedInfo
{
    public Coord coord;
    public int ID;
}
