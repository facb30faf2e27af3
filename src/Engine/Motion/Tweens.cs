namespace Engine;

/// Everything of a world that moves by itself: stepped once a frame.
public sealed class Tweens(Clock clock)
{
    internal void Update() => _ = clock;
}
