namespace Fernwick;

/// A bubble that is a part of its screen. It is out of sight while something else lies over that.
public sealed class UIBubble : Component
{
    const float FadeSeconds = 0.15f;

    Group Group => field ??= Node.Require<Group>();

    protected override void OnEnable() => Group.Alpha = 1;

    protected override void OnUpdate() =>
        Group.Alpha = Math.Clamp(Group.Alpha + (PopupManager.I.IsOnTop(Node) ? 1 : -1) * World.Clock.Delta / FadeSeconds, 0, 1);
}
