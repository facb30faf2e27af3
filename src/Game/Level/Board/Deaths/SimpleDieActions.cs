namespace Fernwick;

/// <summary>Keeps the element visible for one more frame.</summary>
public sealed class SimpleIdleDieAction : AElementDieAction
{
    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Wait.NextFrame;
    }
}

/// <summary>Keeps the element visible for a moment.</summary>
public sealed class SimpleDelayDieAction : AElementDieAction
{
    float _delay = 0.5f;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Rules.Pause(_delay);
    }
}

/// <summary>Delays the death of an element, so that a connected group vanishes as a wave.</summary>
public sealed class ConnectedDieDelayDieAction : AElementDieAction
{
    float _delay;

    public override bool DieAfterAction => true;
    public void SetDelay(float delay) => _delay = delay;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        yield return Rules.Pause(_delay);
    }
}

/// <summary>Plays the view's last animation to its end.</summary>
public sealed class SimpleAnimDieAction : AElementDieAction
{
    bool _lockCell = false;
    float _delayBeforeAnim = 0;

    protected override IEnumerator<Wait> OnProcessRun()
    {
        if (Element.View is not { } view) yield break;
        if (_lockCell) Locks.Add(Board.GetCell(Element.Coord, true), BoardCellLockID.DieAction);
        yield return Wait.NextFrame;
        yield return Wait.Seconds(_delayBeforeAnim);
        yield return Wait.For(view.PlayDieAnimation());
    }
}
