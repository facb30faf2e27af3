namespace Fernwick;

/// Place where an arrival shows what it has brought: at the fair, or on the balloon of the curtain before it.
public sealed class UIGainsPlace : Component
{
    Node _onTheWay = null!;

    public Node Current => PageManager.I.IsCurtainDrawn ? _onTheWay : Node;
}
