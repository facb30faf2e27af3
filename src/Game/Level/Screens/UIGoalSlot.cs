namespace Fernwick;

/// <summary>A goal and its count.</summary>
public sealed class UIGoalSlot : Component
{
    Image _icon = null!;
    Text _countText = null!;

    /// <summary>The element itself, shown in place of the icon.</summary>
    Node? _portrait;

    public void SetInfo(int goalID, int count)
    {
        _portrait?.Destroy();
        _portrait = null;
        _icon.Enabled = true;
        _icon.Picture = ElementResManager.GetElementResource(goalID)?.GetFlyingGoalIcon();
        _countText.SetNumber(count);
        _countText.Node.Active = count > 0;
    }

    /// <summary>Shows the element as it is on the board, such as a wheel of lamps with only those lamps that are still lit.</summary>
    public void ShowAsItStands(AElement thing)
    {
        var path = $"ElementView/view_{thing.ID}";
        if (!World.Resources.Exists(path)) return;
        _icon.Enabled = false;
        _portrait = Template.Get(path).Instantiate(World, _icon.Node);
        var view = _portrait.Require<ElementView>();
        thing.ShowOn(view);
        var cells = thing.GetCoordOffsetList();
        var size = _icon.Node.Rect!.Size.X / (1 + Math.Max(cells.Max(static cell => cell.x), cells.Max(static cell => cell.y)));
        _portrait.Place(-thing.Middle * size);
        _portrait.Scale = new(size);
        _portrait.SetLayer(Node.Layer);
        // Give all parts the same sorting order: then they are drawn in the order of the tree, and below the number.
        var canvas = Node.FindUp<Canvas>();
        foreach (var part in _portrait.FindAll<Drawable>())
            (part.SortingLayer, part.SortingOrder) = (canvas?.SortingLayer ?? 0, canvas?.SortingOrder ?? 0);
    }
}
