namespace Fernwick;

/// The lesson is over for good, whatever the player does from here on.
public sealed class SaveCurrTutorial : ATreeTask
{
    protected override bool EndsWithScreen => false;

    protected override void OnStart()
    {
        if (!TutorialManager.IsEnabled) return;
        Status = TaskStatus.Running;
        TutorialManager.I.SaveCurrTutorial(() => Status = TaskStatus.Success, () => Status = TaskStatus.Failure);
    }
}

/// For a lesson that waits for one certain thing: a tap that misses the light makes the finger hop, a second one skips the lesson.
public sealed class SkipOnTapsAside : ABoardTask
{
    const int MostTaps = 2;

    SharedCoordList _coordList = new([]);
    SharedTaggedTransform _taggedTransform = new("");
    int _taps;

    protected override void OnStart() => (Status, _taps) = (TaskStatus.Running, 0);

    protected override TaskStatus OnUpdate()
    {
        if (!World.Input.WentDown || TopDimmer.I.IsEnabled() || IsInLight(World.Input.PointerPosition)) return TaskStatus.Running;
        if (++_taps == MostTaps) TutorialManager.I.Skip();
        else World.FindTag(Common.TAG_FINGER)?.Get<FingerController>()?.Hop();
        return TaskStatus.Running;
    }

    bool IsInLight(Vector2 point)
    {
        if (_taggedTransform.GetTransform(Tree) is { Rect: { } rect }) return rect.WorldBox.Contains(point);
        return _coordList.Get(Tree).Contains(Board.GetCoord(Level.CameraManager.Camera_Board.ToWorld(point)));
    }
}

/// Game time.
public sealed class WaitSeconds : ATreeTask
{
    float _waitTime = 1;
    double _end;

    protected override void OnStart() => (Status, _end) = (TaskStatus.Running, World.Clock.Now + _waitTime);
    protected override TaskStatus OnUpdate() => World.Clock.Now < _end ? TaskStatus.Running : TaskStatus.Success;
}
