namespace Fernwick;

/// Gone one frame after its death.
public sealed class SimpleIdleDieAction : AElementDieAction
{
    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Wait.NextFrame;
    }
}

/// Seen a little longer.
public sealed class SimpleDelayDieAction : AElementDieAction
{
    float _delay = 0.5f;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Logic.Pause(_delay);
    }
}

/// Lets a connected group vanish as a wave: each member waits on its cell for its turn.
public sealed class ConnectedDieDelayDieAction : AElementDieAction
{
    float _delay;

    public override bool DieAfterAction => true;
    public void SetDelay(float delay) => _delay = delay;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Logic.Pause(_delay);
    }
}

/// Plays the view's last animation to its end.
public sealed class SimpleAnimDieAction : AElementDieAction
{
    const float LongestAnimation = 3;

    bool _lockCell = false;
    float _delayBeforeAnim = 0;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        if (Element.View is not { } view) yield break;
        if (_lockCell) Locks.Add(Board.GetCell(Element.Coord, true), BoardCellLockID.DieAction);
        yield return Wait.NextFrame;
        yield return Wait.Seconds(_delayBeforeAnim);
        var hasEnded = false;
        view.OnEndAnim_Die += End;
        // An animation that was cut short says nothing any more.
        if (view.PlayAnim_Die(0)) for (var time = 0f; !hasEnded && time < LongestAnimation; time += World.Clock.Delta) yield return Wait.NextFrame;
        view.OnEndAnim_Die -= End;

        void End() => hasEnded = true;
    }
}
