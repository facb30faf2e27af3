namespace Fernwick;

/// <summary>A view with a piece of chain on each side where a neighbour of the same kind lies.</summary>
public sealed class ElementView_ConnectedArea_EWNS : ElementView
{
    readonly Node? _connect_East = null, _connect_West = null, _connect_South = null, _connect_North = null;

    public override bool JoinsNeighbours => true;

    public override void SetConnectedObject(Coord coord, List<MaskedDirection> neighbours)
    {
        if (neighbours.Count == 0) return;
        var near = neighbours[0];
        Show(_connect_East, near.ContainsFlag(MaskedDirection.Right));
        Show(_connect_West, near.ContainsFlag(MaskedDirection.Left));
        Show(_connect_North, near.ContainsFlag(MaskedDirection.Top));
        Show(_connect_South, near.ContainsFlag(MaskedDirection.Bottom));
    }

    static void Show(Node? connector, bool isConnected)
    {
        if (connector is not null) connector.Active = isConnected;
    }
}
