namespace Fernwick;

/// Holds the look of an element somewhere else than on its board.
public sealed class ElementViewSetter : Component
{
    /// Its own node if none.
    readonly Node? _viewParent = null;

    public ElementView? View { get; set; }

    /// None when there is no such view.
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
