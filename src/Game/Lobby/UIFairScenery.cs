namespace Fernwick;

/// Passes touches that hit nothing in front of the fair on to it.
public sealed class UIFairScenery : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press) => OutGameManager.I.Touch(press.Position);
}
