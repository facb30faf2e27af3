namespace Engine;

/// A component that moves by itself while it is enabled; World.Tweens steps it.
interface IMoving
{
    void Move(Clock clock);
}
