namespace Fernwick;

/// Points at something with a tapping finger, until it is hidden or the lesson ends. The hand comes from where there is room and it hides the least.
public abstract class AShowFinger : ATreeTask
{
    /// Parts of the screen in which the hand would reach beyond it.
    const float LowerEdge = 0.12f, RightEdge = 0.83f;

    /// The tip touches something of a size at its corner, where the hand comes from, and hides nothing of it: so much of its height lies under the
    /// tip, but never more than that, in units of the screen.
    protected virtual float Depth => 0.22f;
    const float Deepest = 48;

    /// From the left it leaves a name below readable.
    protected virtual Vector2 LeftRim => new(-0.38f, 0.1f);

    /// To the right and below, the sides that the hand may come from. What stands first is the most natural.
    static readonly Vector2[] sides = [new(1, 1), new(-1, 1), new(1, -1), new(-1, -1)];

    /// How much that should be seen lies under a hand from there.
    protected virtual int CountHidden(Vector2 side) => 0;

    SharedVector _fingerScale = new(Vector2.One);
    SharedValue<float> _fingerAngle = 0;

    /// A word beside the hand, and how far from its place.
    SharedText? _textID = null;
    SharedVector _textOffset = new(default);

    /// It stays down, where something is to be held rather than tapped.
    bool _isHolding = false;

    /// Where it would hide something, the hand taps without a ring.
    bool _hasRing = true;

    /// The target is asked again when the window changes: in another shape it stands elsewhere.
    protected void Point(Func<Box> target)
    {
        Tree.GiveBack(TutorialTags.FINGER);
        var finger = TutorialParent.Show("Tutorial/Parts/Reserved/FingerBlock");
        var (world, controller, scale) = (World, finger.Require<FingerController>(), _fingerScale.Get(Tree));
        if (_isHolding) controller.Hold();
        controller.SetActiveRingObject(_hasRing);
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
            var side = sides.Where(HasRoom).MinBy(CountHidden);
            var depth = Math.Min(Math.Min(box.Width, box.Height) * Depth, Deepest * UIManager.I.Canvas.Node.Scale.X);
            finger.WorldPosition = box.Center
                + (side.X < 0 ? box.Size * LeftRim * new Vector2(1, side.Y) : (box.Size / 2 - new Vector2(depth)) * side * new Vector2(1, -1));
            controller.SetFingerScale(scale * side);

            bool HasRoom(Vector2 side) => (side.X > 0 ? place.X : 1 - place.X) <= RightEdge && (side.Y > 0 ? place.Y : 1 - place.Y) >= LowerEdge;
        }
    }

    protected static Box At(Vector2 place) => new(place.X, place.Y, 0, 0);
}

public sealed class ShowFingerAtBoard : AShowFinger
{
    SharedCoord _coord = null!;

    /// What the lesson is about. The hand hides neither that nor the group that it points at.
    SharedIntList? _elementIDList = null;

    Coord _place;
    readonly List<Coord> _group = [];

    /// Pieces lie close together: nobody shall take the next one for the one that is meant.
    protected override float Depth => 0.4f;
    protected override Vector2 LeftRim => new(Depth - 0.5f);

    protected override void OnStart()
    {
        var level = World.Get<InGameManager>();
        _place = _coord.Get(Tree);
        _group.Clear();
        if (level.Board.GetBaseElementInView(_place) is BE_Piece piece)
            level.Logic.PieceForms.RecurGetConnectedPiece(piece.PieceColorType, _place, _group);
        Point(() => Box.FromCorners(Corner(-0.5f), Corner(0.5f)));

        Vector2 Corner(float side) => level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(_place) + new Vector2(side));
    }

    /// The hand lies over the cell below, and those beside both.
    protected override int CountHidden(Vector2 side)
    {
        const int Lesson = 10;
        var (beside, below) = (new Coord((int)side.X, 0), new Coord(0, -(int)side.Y));
        ReadOnlySpan<Coord> hidden = [_place + below, _place + beside, _place + beside + below, _place + beside + below * 2];
        var count = World.Get<InGameManager>().Board.GetCellInView(hidden[0])?.HasElement(_elementIDList?.Get(Tree) ?? []) is true ? Lesson : 0;
        foreach (var coord in hidden) count += _group.Contains(coord) ? 1 : 0;
        return count;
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
