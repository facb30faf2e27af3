namespace Engine;

/// <summary>A component that moves by itself while it is enabled: `Tweens` calls it in each frame.</summary>
interface IMoving
{
    void Move(Clock clock);
}
