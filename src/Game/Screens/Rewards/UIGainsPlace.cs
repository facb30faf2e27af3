namespace Fernwick;

/// Where it is read what an arrival has brought: at the fair, or on the balloon before it.
public sealed class UIGainsPlace : Component
{
    Node _onTheWay = null!;

    public Node Current => PageManager.I.IsCurtainDrawn ? _onTheWay : Node;
}
