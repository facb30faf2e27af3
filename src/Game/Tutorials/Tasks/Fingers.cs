namespace Fernwick;

/// Points at something with a tapping finger, until it is hidden or the lesson ends. The hand comes from where there is room.
public abstract class AShowFinger : ATreeTask
{
    /// Parts of the screen in which the hand would reach beyond it.
    const float LowerEdge = 0.12f, RightEdge = 0.83f;

    /// The tip touches something of a size at its rim, where the hand comes from, and hides nothing of it.
    protected const float Rim = 0.28f;

    /// From the left it leaves a name below readable.
    protected virtual Vector2 LeftRim => new(-0.38f, 0.1f);

    SharedVector _fingerScale = new(Vector2.One);
    SharedValue<float> _fingerAngle = 0;

    /// A word beside the hand, and how far from its place.
    SharedText? _textID = null;
    SharedVector _textOffset = new(default);

    /// It stays down, where something is to be held rather than tapped.
    bool _isHolding = false;

    /// The target is asked again when the window changes: in another shape it stands elsewhere.
    protected void Point(Func<Box> target, bool isFromAbove = false)
    {
        Tree.GiveBack(TutorialTags.FINGER);
        var finger = TutorialParent.Show("Tutorial/Parts/Reserved/FingerBlock");
        var (world, controller, scale) = (World, finger.Require<FingerController>(), _fingerScale.Get(Tree));
        if (_isHolding) controller.Hold();
        controller.SetFingerAngle(_fingerAngle.Get(Tree));
        controller.SetText(_textID?.Get(Tree) ?? "");
        controller.SetTextOffset(_textOffset.Get(Tree));
        Place();
        world.Screen.Resized += Place;
        Tree.Note(TutorialTags.FINGER, () =>
        {
            world.Screen.Resized -= Place;
            finger.Destroy();
        });

        void Place()
        {
            var box = target();
            var place = box.Center / world.Screen.Size;
            var isFromLeft = place.X > RightEdge;
            var side = new Vector2(isFromLeft ? -1 : 1, isFromAbove || place.Y < LowerEdge ? -1 : 1);
            finger.WorldPosition = box.Center + (isFromLeft ? box.Size * LeftRim : Math.Min(box.Width, box.Height) * Rim * side * new Vector2(1, -1));
            controller.SetFingerScale(scale * side);
        }
    }

    protected static Box At(Vector2 place) => new(place.X, place.Y, 0, 0);
}

public sealed class ShowFingerAtBoard : AShowFinger
{
    SharedCoord _coord = null!;

    /// What the lesson is about. Where that lies below, the hand would cover it, and comes from above.
    SharedIntList? _elementIDList = null;

    protected override Vector2 LeftRim => new(-Rim);

    protected override void OnStart()
    {
        var level = World.Get<InGameManager>();
        var (coord, ids) = (_coord.Get(Tree), _elementIDList?.Get(Tree) ?? []);
        Point(() => Box.FromCorners(Corner(-0.5f), Corner(0.5f)), Lies(coord.Down()) && !Lies(coord.Up()));

        Vector2 Corner(float side) => level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(coord) + new Vector2(side));
        bool Lies(Coord at) => level.Board.GetCellInView(at)?.HasElement(ids) is true;
    }
}

public sealed class ShowFingerAtMergeBoard : AShowFinger
{
    SharedCoordList _coordList = null!;

    protected override void OnStart()
    {
        var cell = MergeManager.I.Board.GetCell(_coordList.Get(Tree)[0])!;
        Point(() => At(MergeManager.I.CameraManager.Camera_Merge.ToScreen((cell.MergeBaseElement?.View?.Node ?? cell.Node).WorldPosition)));
    }
}

/// Points at something on a screen.
public sealed class ShowUIFingerObject : AShowFinger
{
    SharedTaggedTransform _taggedTransform = null!;

    protected override void OnStart()
    {
        if (_taggedTransform.GetTransform(Tree) is { Rect: { } rect }) Point(() => rect.WorldBox);
        else Status = TreeStatus.Failure;
    }
}

public class HideFingerObject : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(TutorialTags.FINGER);
}

public sealed class HideFingerAtBoard : HideFingerObject;
public sealed class HideFingerMergeObject : HideFingerObject;
