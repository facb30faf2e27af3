namespace Fernwick;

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
