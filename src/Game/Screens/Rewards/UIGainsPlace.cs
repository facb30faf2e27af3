namespace Fernwick;

/// Place where the gains of levels and small prizes are shown at an arrival: at the fair or, while the curtain covers the fair, on its balloon.
public sealed class UIGainsPlace : Component
{
    Node _onTheWay = null!;

    public Node Current => PageManager.I.IsCurtainDrawn ? _onTheWay : Node;
}
