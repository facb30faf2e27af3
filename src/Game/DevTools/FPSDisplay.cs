using System.Globalization;

namespace Fernwick;

/// How long a frame takes, in a corner of the screen.
public sealed class FPSDisplay : Component
{
    /// New frames count a tenth.
    float _deltaTime;

    protected override void OnUpdate()
    {
        _deltaTime += (World.Clock.RealDelta - _deltaTime) * 0.1f;
        Get<Text>()!.Value = string.Create(CultureInfo.InvariantCulture, $"{_deltaTime * 1000:0.0} ms ({1 / _deltaTime:0.} fps)");
    }
}
