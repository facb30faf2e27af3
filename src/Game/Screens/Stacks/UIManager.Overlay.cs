namespace Fernwick;

/// <summary>Moves nodes out of their screens, above all popups, and back.</summary>
public sealed partial class UIManager
{
    readonly Dictionary<Node, (Node Parent, int Index)> _overlayParentDict = [];

    public void SetAsOverlay(params IEnumerable<Node> nodes)
    {
        foreach (var node in nodes)
        {
            if (_overlayParentDict.TryAdd(node, (node.Parent!, node.Index))) node.SetParent(OverlayCanvas.Node, true);
            else Log.Error("UI", $"Invalid Access(Set Overlay) : {node.Name}");
        }
    }

    public void RestoreFromOverlay(params IEnumerable<Node> nodes)
    {
        foreach (var node in nodes)
        {
            if (_overlayParentDict.Remove(node, out var origin))
            {
                node.SetParent(origin.Parent, true);
                node.Index = origin.Index;
            }
            else Log.Error("UI", $"Invalid Access(Restore from Overlay) : {node.Name}");
        }
    }
}
