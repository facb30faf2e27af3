namespace Fernwick;

/// Darkens everything that no other step lifts into the light. Touches reach through.
public sealed class ShowScreen : ATreeTask
{
    protected override void OnStart()
    {
        Tree.GiveBack(TutorialTags.SCREEN);
        var screen = TutorialParent.Show("Tutorial/Parts/Reserved/Screen", World.FindTag(TutorialTags.TUTORIALSCREENPARENT));
        Tree.Note(TutorialTags.SCREEN, screen.Destroy);
    }
}

public sealed class HideScreen : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(TutorialTags.SCREEN);
}

/// Everything that the lesson shows and holds is gone.
public sealed class HideAll : ATreeTask
{
    protected override void OnStart() => Tree.GiveBackAll();
}

static class TutorialParent
{
    /// Above all screens, if no parent is named.
    internal static Node Show(string template, Node? parent = null)
    {
        var world = World.Current;
        return Template.Get(template).Instantiate(world, parent ?? world.FindTag(TutorialTags.TUTORIALPARENT));
    }
}

/// A bright place in the dark, round all of its targets.
public sealed class HighlightShape
{
    public HighlightShapeType shapeType = HighlightShapeType.Rect;
    public List<SharedTaggedTransform> targetTags = [];

    /// How far it reaches beyond them, and how round its corners are, as those of its frame, in units of the screen.
    public float padding = 14, cornerRadius = 26;
}

/// Darkens everything but up to three places, and follows them while they move. Those alone can be touched, unless touches
/// reach through the dark. With nothing to light up it fails.
public sealed class ShowCustomHighlightShapeScreen : ATreeTask
{
    /// Its frame is seen whole, also round what lies at the edge of the screen.
    const float Margin = 12;

    List<HighlightShape> _shapes = [];
    bool _blocksTouches = true;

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
        var scale = UIManager.I.Canvas.Node.Scale.X;
        var shapes = _shapes.Select(shape => Measure(shape, scale)).OfType<UICustomHighlightShapeScreen.HighlightShapeDataBase>().ToList();
        if (shapes.Count > 0) UICustomHighlightShapeScreen.I.ShowScreen(shapes, _blocksTouches);
        return shapes.Count > 0;
    }

    UICustomHighlightShapeScreen.RectHighlightShapeData? Measure(HighlightShape shape, float scale)
    {
        Box? box = null;
        foreach (var target in shape.targetTags)
            if (target.GetTransform(Tree) is { Rect: { } rect }) box = box?.Union(rect.WorldBox) ?? rect.WorldBox;
        if (box is not { } place) return null;
        var (around, edge) = (place.Expand(shape.padding * scale), new Vector2(Margin * scale));
        var seen = Box.FromCorners(Vector2.Max(around.Min, edge), Vector2.Min(around.Max, World.Screen.Size - edge));
        return new() { shapeType = shape.shapeType, center = seen.Center, size = seen.Size, cornerRadius = shape.cornerRadius * scale };
    }
}
