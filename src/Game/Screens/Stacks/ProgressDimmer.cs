namespace Fernwick;

/// Up while the game waits for something outside, such as the network: it says so with an icon that turns.
public sealed class ProgressDimmer : ADimmer<ProgressDimmer>
{
    Node _iconTransform = null!;

    /// Degrees a second.
    float _iconAngularSpeed = 360;

    protected override void OnHeld()
    {
        base.OnHeld();
        Enabled = true;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!IsEnabled()) return;
        Enabled = true;
        _iconTransform.Rotation -= _iconAngularSpeed * World.Clock.Delta;
    }
}
