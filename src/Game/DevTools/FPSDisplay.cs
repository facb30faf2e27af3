using System.Globalization;

namespace Fernwick;

/// <summary>Shows how long a frame takes, in a corner of the screen.</summary>
public sealed class FPSDisplay : Component
{
    float _averageSeconds;

    protected override void OnUpdate()
    {
        _averageSeconds += (World.Clock.RealDelta - _averageSeconds) * 0.1f;
        Get<Text>()!.Value = string.Create(CultureInfo.InvariantCulture, $"{_averageSeconds * 1000:0.0} ms ({1 / _averageSeconds:0.} fps)");
    }
}
