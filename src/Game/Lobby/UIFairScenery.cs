namespace Fernwick;

/// Takes the touches that hit nothing in front of the fair.
public sealed class UIFairScenery : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press) => OutGameManager.I.Touch(press.Position);
}
