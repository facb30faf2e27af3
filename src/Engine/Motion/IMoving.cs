namespace Engine;

/// A component that moves by itself while it is enabled: `Tweens` calls it in each frame.
interface IMoving
{
    void Move(Clock clock);
}
