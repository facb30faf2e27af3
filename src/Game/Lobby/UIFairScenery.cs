namespace Fernwick;

/// Passes touches on to the fair, if nothing in front of it takes them.
public sealed class UIFairScenery : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press) => OutGameManager.I.Touch(press.Position);
}
