namespace Fernwick;

/// <summary>Opens the address of a link when the player clicks it in the text of this node.</summary>
public sealed class TextLinks : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press)
    {
        if (Node.Require<Text>().FindLink(Node.ToLocal(press.Position)) is { } address) World.App.OpenAddress(address);
    }
}
