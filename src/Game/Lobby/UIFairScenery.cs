namespace Fernwick;

/// <summary>Passes touches on to the fair, if nothing in front of it takes them.</summary>
public sealed class UIFairScenery : Component, IPointerClick
{
    public void OnPointerClick(PointerPress press) => OutGameManager.I.Touch(press.Position);
}
