namespace Fernwick;

/// A bubble that is a part of its screen. It is out of sight while something else lies over that.
public sealed class UIBubble : Component
{
    const float FadeSeconds = 0.15f;

    /// It says something in passing: until the next touch, or until the player has been elsewhere.
    readonly bool _endsAtTouch = false;

    /// One that is a button, or has one, leads somewhere first.
    bool IsPressed => World.Pointer.Over?.Node.FindUp<UIButton>()?.Node is { } button && (button == Node || button.IsBelow(Node));

    Group Group => field ??= Node.Require<Group>();

    protected override void OnEnable() => Group.Alpha = 1;

    protected override void OnUpdate()
    {
        Group.Alpha = Math.Clamp(Group.Alpha + (PopupManager.I.IsOnTop(Node) ? 1 : -1) * World.Clock.Delta / FadeSeconds, 0, 1);
        if (_endsAtTouch && World.Input.WentDown && !UIManager.IsDimmerEnabled() && PopupManager.I.IsOnTop(Node) && !IsPressed) Node.Active = false;
    }

    protected override void OnDisable()
    {
        if (_endsAtTouch) Node.Active = false;
    }
}
