namespace Fernwick;

/// <summary>A bubble that is part of its screen. Hidden while something else lies over that screen.</summary>
public sealed class UIBubble : Component
{
    const float FadeSeconds = 0.15f;

    /// <summary>True if the next touch closes the bubble for good: it stays closed when its screen is shown again.</summary>
    readonly bool _endsAtTouch = false;

    /// <summary>True if the touch is on the bubble's button, which has to work first.</summary>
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
