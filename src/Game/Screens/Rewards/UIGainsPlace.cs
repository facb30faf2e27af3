namespace Fernwick;

/// <summary>Place where gains of levels and small prizes are shown at an arrival:
/// at the fair, or on the balloon of the curtain while that covers the fair.</summary>
public sealed class UIGainsPlace : Component
{
    Node _onTheWay = null!;

    public Node Current => PageManager.I.IsCurtainDrawn ? _onTheWay : Node;
}
