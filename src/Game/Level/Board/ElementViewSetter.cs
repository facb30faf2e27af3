namespace Fernwick;

/// <summary>Shows the view of an element outside the board.</summary>
public sealed class ElementViewSetter : Component
{
    /// <summary>Parent of the view; null for the component's own node.</summary>
    readonly Node? _viewParent = null;

    public ElementView? View { get; set; }

    /// <summary>Shows another view. Returns null if there is no such view.</summary>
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
