namespace Fernwick;

/// <summary>Held while the game waits for something outside, such as the network. Shows a turning icon.</summary>
public sealed class ProgressDimmer : ADimmer<ProgressDimmer>
{
    Node _iconTransform = null!;

    /// <summary>Degrees per second.</summary>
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
