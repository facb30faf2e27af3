namespace Fernwick;

// Steps that lift something above the dark screen, or add something to the screen. Things with the same ID are hidden together.

/// <summary>Lifts things that the game's cameras show, such as a stall of the fair.</summary>
public sealed class ShowHighlightObject : ATreeTask
{
    SharedText _objectID = new("");
    SharedTaggedTransform _objectTransform = null!;

    protected override void OnStart()
    {
        if (_objectTransform.Require(Tree) is null) return;
        foreach (var node in _objectTransform.GetGameObjects(Tree))
        {
            node.SetLayer(RenderLayers.OverUI);
            Tree.Note((nameof(ShowHighlightObject), _objectID.Get(Tree)), () =>
            {
                if (node.Exists()) node.SetLayer(RenderLayers.Default);
            });
        }
    }
}

public sealed class HideHighlightObject : ATreeTask
{
    SharedText _objectID = new("");

    protected override void OnStart() => Tree.GiveBack((nameof(ShowHighlightObject), _objectID.Get(Tree)));
}

/// <summary>Lifts parts of a screen above everything else. These parts work as always, and return to their place afterwards.</summary>
public sealed class ShowHighlightUIObject : ATreeTask
{
    SharedText _objectID = new("");
    SharedTaggedTransform _objectTransform = null!;

    protected override void OnStart()
    {
        if (_objectTransform.Require(Tree) is null) return;
        foreach (var node in _objectTransform.GetGameObjects(Tree))
            Tree.Note((nameof(ShowHighlightUIObject), _objectID.Get(Tree)), Lift(node, World.FindTag(TutorialTags.TutorialParent)!));
    }

    /// <summary>Moves a node below `above`, and returns the action that puts it back. Meanwhile the layout of the old parent is switched off, so that
    /// the other nodes there don't move.</summary>
    static Action Lift(Node node, Node above)
    {
        var (parent, index, rect, place, size) = (node.Parent!, node.Index, node.Rect!, node.Position, node.Rect!.Size);
        var (anchorMin, anchorMax, anchoredPosition, sizeDelta) = (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition, rect.SizeDelta);
        var layout = parent.Get<LayoutGroup>() is { Enabled: true } group ? group : null;
        if (layout is not null) layout.Enabled = false;
        rect.AnchorMin = rect.AnchorMax = new(0.5f);
        (rect.Size, node.Position) = (size, place);
        node.SetParent(above, true);
        return () =>
        {
            if (!node.Exists()) return;
            if (!parent.Exists())
            {
                node.Destroy();
                return;
            }
            node.SetParent(parent, true);
            node.Index = index;
            (rect.AnchorMin, rect.AnchorMax) = (anchorMin, anchorMax);
            (rect.SizeDelta, rect.AnchoredPosition) = (sizeDelta, anchoredPosition);
            if (layout.Exists()) layout.Enabled = true;
        };
    }
}

public sealed class HideHighlightUIObject : ATreeTask
{
    SharedText _objectID = new("");

    protected override void OnStart() => Tree.GiveBack((nameof(ShowHighlightUIObject), _objectID.Get(Tree)));
}

/// <summary>Shows a template, at the place of another node if one is given.</summary>
public sealed class ShowUIObject : ATreeTask
{
    SharedText _path = null!;
    SharedText _objectID = new("");
    SharedTaggedTransform _parentTransform = new(TutorialTags.TutorialParent);
    SharedTaggedTransform? _pivotTransform = null;
    SharedVector _offset = new(default);

    protected override void OnStart()
    {
        var key = (nameof(ShowUIObject), _objectID.Get(Tree));
        Tree.GiveBack(key);
        var shown = Template.Get(_path.Get(Tree)).Instantiate(World, _parentTransform.Require(Tree));
        shown.Position = Vector2.Zero;
        if (_pivotTransform?.GetTransform(Tree) is { } pivot) shown.WorldPosition = pivot.WorldPosition;
        shown.Position += _offset.Get(Tree);
        Tree.Note(key, shown.Destroy);
    }
}

public sealed class HideUIObject : ATreeTask
{
    SharedText _objectID = new("");

    protected override void OnStart()
    {
        var objectID = _objectID.Get(Tree);
        if (!Tree.GiveBack((nameof(ShowUIObject), objectID))) Log.Error("Tutorial", $"Not found object. ID : {objectID}");
    }
}
