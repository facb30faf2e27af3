namespace Fernwick;

/// Held while the game waits for something outside, such as the network. Shows a turning icon.
public sealed class ProgressDimmer : ADimmer<ProgressDimmer>
{
    Node _iconTransform = null!;

    /// Degrees per second.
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
