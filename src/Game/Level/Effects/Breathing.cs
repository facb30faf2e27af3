namespace Fernwick;

/// <summary>Makes a node swell and shrink a little, at the same time as all other nodes with this component.</summary>
public sealed class Breathing : Component
{
    const float Period = 1.6f, Swell = 0.04f;

    protected override void OnUpdate()
    {
        var phase = (float)(World.Clock.Now / Period % 1) * MathF.Tau;
        Node.Scale = new(1 + Swell * (1 - MathF.Cos(phase)) / 2);
    }
}
