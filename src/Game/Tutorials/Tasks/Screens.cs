namespace Fernwick;

/// <summary>Base of the steps that darken the screen. A new dark screen replaces the one before.</summary>
public abstract class AShowScreen : ATreeTask
{
    protected Node Show(string kind)
    {
        Tree.GiveBack(NodeTags.Screen);
        var screen = TutorialParent.Show($"Tutorial/Parts/Reserved/{kind}", World.FindTag(TutorialTags.TutorialScreenParent));
        Tree.Note(NodeTags.Screen, screen.Destroy);
        return screen;
    }
}

/// <summary>Darkens everything that no other step highlights. Doesn't block touches.</summary>
public sealed class ShowScreen : AShowScreen
{
    protected override void OnStart() => Show("Screen");
}

public sealed class HideScreen : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(NodeTags.Screen);
}

/// <summary>Darkens everything except one place over something on the screen.
/// The player can touch only that place, unless `_blocksTouches` is false.</summary>
public abstract class AShowStencilScreen(string kind) : AShowScreen
{
    SharedTaggedTransform _stencilPivotTransform = null!;
    SharedVector _stencilOffset = new(default), _stencilSize = new(default);
    bool _blocksTouches = true;

    protected override void OnStart()
    {
        if (_stencilPivotTransform.Require(Tree) is { } pivot)
        {
            var screen = Show(kind);
            screen.Require<Curtain>().TakesPointer = _blocksTouches;
            screen.Require<UIStencilScreen>().SetTransform(pivot, _stencilOffset.Get(Tree), _stencilSize.Get(Tree));
        }
        else Status = TreeStatus.Failure;
    }
}

public sealed class ShowCircleStencilScreen() : AShowStencilScreen("CircleStencilScreen");
public sealed class ShowRectStencilScreen() : AShowStencilScreen("RectStencilScreen");

/// <summary>Takes back everything that the lesson has shown or blocked.</summary>
public sealed class HideAll : ATreeTask
{
    protected override void OnStart() => Tree.GiveBackAll();
}

static class TutorialParent
{
    /// <summary>Shows a template below `parent`, or above all screens if `parent` is null.</summary>
    internal static Node Show(string template, Node? parent = null)
    {
        var world = World.Current;
        return Template.Get(template).Instantiate(world, parent ?? world.FindTag(TutorialTags.TutorialParent));
    }
}

/// <summary>A bright place in the dark screen of a lesson.</summary>
public sealed class HighlightShape
{
    public HighlightShapeType shapeType = HighlightShapeType.Rect;
    public HighlightShapeOption option = HighlightShapeOption.Bounds;

    /// <summary>For `Bounds`. `targetTags`: tags of the nodes that the place surrounds.
    /// `includeChildren`: if true, the place also surrounds the nodes below them.</summary>
    public List<SharedTaggedTransform> targetTags = [];
    public bool includeChildren, includeInactive;

    /// <summary>For `Size`: middle and size of the place. For `Positions`: points that the place surrounds. All are in units of the screen, counted
    /// from the middle of the screen.</summary>
    public Vector2 center, size;
    public List<Vector2> posList = [];

    /// <summary>`padding`: distance between the place's edge and the things that the place surrounds. `cornerRadius`: radius of the place's corners.
    /// Both are in units of the screen.</summary>
    public Sides padding = new(14);
    public Vector2 offset;
    public float cornerRadius = 26;

    /// <summary>Returns the place on the screen, or null if there is nothing to surround.</summary>
    internal Box? Measure(BehaviorTree tree, Node canvas)
    {
        var scale = canvas.Scale.X;
        Box? box = option switch
        {
            HighlightShapeOption.Size => Round([center - size / 2, center + size / 2]),
            HighlightShapeOption.Positions => Round(posList),
            HighlightShapeOption.Bounds => MeasureTargets(tree),
            _ => null,
        };
        if (box is not { } place || option == HighlightShapeOption.Size) return box;
        return Box.FromCorners(place.Min + (offset - new Vector2(padding.Left, padding.Bottom)) * scale,
            place.Max + (offset + new Vector2(padding.Right, padding.Top)) * scale);

        Box? Round(List<Vector2> points) => points.Count == 0 ? null
            : Box.FromCorners(canvas.ToWorld(points.Aggregate(Vector2.Min)), canvas.ToWorld(points.Aggregate(Vector2.Max)));
    }

    Box? MeasureTargets(BehaviorTree tree)
    {
        Box? box = null;
        foreach (var target in targetTags) if (target.GetTransform(tree) is { } node) Add(node);
        return box;

        void Add(Node node)
        {
            if (MeasureOnScreen(node) is { } place) box = box?.Union(place) ?? place;
            if (!includeChildren) return;
            foreach (var child in node.Children) if (child.Active || includeInactive) Add(child);
        }
    }

    /// <summary>Returns the part of the screen that a node covers. Works for parts of a page or popup,
    /// and for pictures on a level's board; returns null for other nodes.</summary>
    static Box? MeasureOnScreen(Node node)
    {
        if (node.Rect is { } rect) return rect.WorldBox;
        if (node.Get<Sprite>() is not { } sprite) return null;
        var (camera, matrix) = (node.World.Get<InGameManager>().CameraManager.Camera_Board, node.WorldMatrix);
        return Box.FromCorners(ToScreen(sprite.Bounds.Min), ToScreen(sprite.Bounds.Max));

        Vector2 ToScreen(Vector2 corner) => camera.ToScreen(Vector2.Transform(corner, matrix));
    }
}

public enum HighlightShapeOption { None = 0, Size = 1, Bounds = 2, Positions = 3 }

/// <summary>Distances to the four sides. Lessons write one number for all sides, or four in this order.</summary>
public readonly record struct Sides(float Left, float Right, float Bottom, float Top)
{
    public Sides(float all) : this(all, all, all, all) { }
}

/// <summary>Darkens everything except a few places, and follows these places while they move. The player can touch only these places, unless
/// `_blocksTouches` is false. If `_isDark` is false, shows only frames. Fails if there is nothing to highlight.</summary>
public sealed class ShowCustomHighlightShapeScreen : ATreeTask
{
    /// <summary>Least distance between a place and the edge of the screen, so that the whole frame of the place is visible.</summary>
    const float Margin = 12;

    List<HighlightShape> _shapes = [];
    bool _isDark = true, _blocksTouches = true;

    protected override void OnStart()
    {
        Tree.GiveBack(nameof(ShowCustomHighlightShapeScreen));
        if (!Show())
        {
            Status = TreeStatus.Failure;
            return;
        }
        var following = UICustomHighlightShapeScreen.I.StartRoutine(Follow());
        Tree.Note(nameof(ShowCustomHighlightShapeScreen), () =>
        {
            following.Stop();
            UICustomHighlightShapeScreen.I?.HideScreen();
        });
    }

    IEnumerator<Wait> Follow()
    {
        do yield return Wait.NextFrame;
        while (Show());
    }

    bool Show()
    {
        var shapes = _shapes.Select(Measure).OfType<UICustomHighlightShapeScreen.HighlightShapeDataBase>().ToList();
        if (shapes.Count > 0) UICustomHighlightShapeScreen.I.ShowScreen(shapes, _blocksTouches, _isDark);
        return shapes.Count > 0;
    }

    UICustomHighlightShapeScreen.RectHighlightShapeData? Measure(HighlightShape shape)
    {
        var canvas = UIManager.I.Canvas.Node;
        if (shape.shapeType == HighlightShapeType.None || shape.Measure(Tree, canvas) is not { } around) return null;
        var edge = new Vector2(Margin * canvas.Scale.X);
        var seen = Box.FromCorners(Vector2.Max(around.Min, edge), Vector2.Min(around.Max, World.Screen.Size - edge));
        return new() { shapeType = shape.shapeType, center = seen.Center, size = seen.Size, cornerRadius = shape.cornerRadius * canvas.Scale.X };
    }
}

public sealed class HideCustomHighlightShapeScreen : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(nameof(ShowCustomHighlightShapeScreen));
}

/// <summary>Changes the order of a camera, so that its picture lies above or below the dark screen.</summary>
public sealed class SetCameraDepth : ATreeTask
{
    SharedObject<Camera> _camera = null!;
    SharedValue<int> _depth = 0;

    protected override void OnStart()
    {
        if (_camera.Get(Tree) is not { } camera)
        {
            Log.Error("Tutorial", $"{Tree.Node.Name}: There is no camera to bring forward.");
            return;
        }
        var before = camera.Order;
        camera.Order = _depth.Get(Tree);
        Tree.Note(nameof(SetCameraDepth), () => camera.Order = before);
    }
}
