namespace Fernwick;

/// Shows the view of an element outside the board.
public sealed class ElementViewSetter : Component
{
    /// Parent of the view; null for the component's own node.
    readonly Node? _viewParent = null;

    public ElementView? View { get; set; }

    /// Shows another view. Returns null if there is no such view.
    public ElementView? SetView(int viewID)
    {
        Return();
        View = World.Get<InGameManager>().ElementViewObjManager.InstantiateElementView(viewID);
        if (View is null) return null;
        View.Node.SetParent(_viewParent ?? Node);
        View.Node.Place(Vector2.Zero);
        return View;
    }

    void Return()
    {
        View?.Destroy();
        View = null;
    }

    public new void Destroy()
    {
        Return();
        Node.Destroy();
    }
}
