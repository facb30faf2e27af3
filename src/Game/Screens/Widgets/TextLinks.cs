namespace Fernwick;

/// A click on a link in its node's text opens the address that the link names.
public sealed class TextLinks : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press)
    {
        if (Node.Require<Text>().FindLink(Node.ToLocal(press.Position)) is { } address) World.App.OpenAddress(address);
    }
}
