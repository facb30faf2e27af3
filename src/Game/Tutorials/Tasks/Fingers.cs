namespace Fernwick;

/// Points at something with a tapping finger, until it is hidden or the lesson ends.
public abstract class AShowFinger : ATreeTask
{
    const float LowerEdge = 0.12f;

    protected void Point(Vector2 screenPosition)
    {
        Tree.GiveBack(Common.TAG_FINGER);
        var finger = TutorialParent.Show("Tutorial/Prefab/Reserved/FingerBlock");
        finger.WorldPosition = screenPosition;
        // At the lower edge there is no room for the hand: it comes from above.
        if (screenPosition.Y < World.Screen.Size.Y * LowerEdge) finger.Scale = new(1, -1);
        Tree.Note(Common.TAG_FINGER, finger.Destroy);
    }
}

public sealed class ShowFingerAtBoard : AShowFinger
{
    SharedCoord _coord = null!;

    protected override void OnStart()
    {
        var level = World.Get<InGameManager>();
        Point(level.CameraManager.Camera_Board.ToScreen(level.Board.GetWorldPos(_coord.Get(Tree))));
    }
}

/// Points at something on a screen.
public sealed class ShowUIFingerObject : AShowFinger
{
    SharedTaggedTransform _taggedTransform = null!;

    protected override void OnStart()
    {
        if (_taggedTransform.GetTransform(Tree) is { } target) Point(target.Rect?.WorldBox.Center ?? target.WorldPosition);
        else Status = TreeStatus.Failure;
    }
}

public sealed class HideFingerObject : ATreeTask
{
    protected override void OnStart() => Tree.GiveBack(Common.TAG_FINGER);
}
