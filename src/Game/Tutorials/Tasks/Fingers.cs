namespace Fernwick;

/// <summary>Points at something with a tapping finger, until another step hides it or the lesson ends.
/// The hand comes from a side with enough room, where it covers least.</summary>
public abstract class AShowFinger : ATreeTask
{
    /// <summary>The hand can come from the right if the target is left of `RightEdge`, and from below if the target is above `LowerEdge`, as parts of
    /// the screen. The same distances, mirrored, hold for the left and for above.</summary>
    const float LowerEdge = 0.12f, RightEdge = 0.83f;

    /// <summary>Distance of the fingertip from the target's corner, as a share of the target's shorter side.
    /// `Deepest`: its maximum, in units of the screen.</summary>
    protected virtual float Depth => 0.22f;
    const float Deepest = 48;

    /// <summary>Place of the fingertip when the hand comes from the left, as a share of the target's size.
    /// With this place, a name below the target stays readable.</summary>
    protected virtual Vector2 LeftRim => new(-0.38f, 0.1f);

    /// <summary>Sides from which the hand can come, the most natural one first. x is 1 for the right, y is 1 for below.</summary>
    static readonly Vector2[] _sides = [new(1, 1), new(-1, 1), new(1, -1), new(-1, -1)];

    /// <summary>Returns how many important things a hand from this side would cover.</summary>
    protected virtual int CountHidden(Vector2 side) => 0;

    SharedVector _fingerScale = new(Vector2.One);
    SharedValue<float> _fingerAngle = 0;

    /// <summary>`_textID`: text beside the hand. `_textOffset`: distance of the text from its usual place.</summary>
    SharedText? _textID = null;
    SharedVector _textOffset = new(default);

    /// <summary>If true, the finger stays down, to show that something is to be held.</summary>
    bool _isHolding = false;

    /// <summary>If false, no ring spreads from the fingertip, because it would cover something.</summary>
    bool _hasRing = true;

    /// <summary>Shows the finger at the target. Calls `target` again when the window changes, because the target may have moved.</summary>
    protected void Point(Func<Box> target)
    {
        Tree.GiveBack(TutorialTags.Finger);
        var finger = TutorialParent.Show("Tutorial/Parts/Reserved/FingerBlock");
        var (world, controller, scale) = (World, finger.Require<FingerController>(), _fingerScale.Get(Tree));
        if (_isHolding) controller.Hold();
        controller.SetActiveRingObject(_hasRing);
        controller.SetFingerAngle(_fingerAngle.Get(Tree));
        controller.SetText(_textID?.Get(Tree) ?? "");
        controller.SetTextOffset(_textOffset.Get(Tree));
        Place();
        world.Screen.Resized += Place;
        Tree.Note(TutorialTags.Finger, () =>
        {
            world.Screen.Resized -= Place;
            finger.Destroy();
        });

        void Place()
        {
            var box = target();
            var place = box.Center / world.Screen.Size;
            var side = _sides.Where(HasRoom).MinBy(CountHidden);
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

    /// <summary>IDs of the elements that the lesson is about. The hand avoids covering these elements,
    /// and the group of pieces at which it points.</summary>
    SharedIntList? _elementIDList = null;

    Coord _place;
    readonly List<Coord> _group = [];

    /// <summary>Pieces lie close together, so the fingertip must lie further inside the piece that is meant.</summary>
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

    /// <summary>Counts the important cells among the four that a hand covers:
    /// the next one above or below the target, and three in the column beside it.</summary>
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

/// <summary>Points at something on a screen.</summary>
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
    protected override void OnStart() => Tree.GiveBack(TutorialTags.Finger);
}

public sealed class HideFingerAtBoard : HideFingerObject;
public sealed class HideFingerMergeObject : HideFingerObject;
