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
    bool _lockCell = false;
    float _delayBeforeAnim = 0;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        if (Element.View is not { } view) yield break;
        var cell = _lockCell ? Board.GetCell(Element.Coord, true) : null;
        cell?.SetLocked(BoardCellLockID.DieAction, true);
        try
        {
            yield return Wait.NextFrame;
            yield return Wait.Seconds(_delayBeforeAnim);
            var hasEnded = false;
            view.OnEndAnim_Die += End;
            if (!view.PlayAnim_Die(0)) End();
            while (!hasEnded) yield return Wait.NextFrame;

            void End()
            {
                hasEnded = true;
                view.OnEndAnim_Die -= End;
            }
        }
        finally
        {
            cell?.SetLocked(BoardCellLockID.DieAction, false);
        }
    }
}
