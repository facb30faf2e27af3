namespace Fernwick;

/// <summary>An animation that leads from the entrance into the arena. Its last picture stays as the background inside.</summary>
public sealed class UIAllStarArenaAniIntroFirst : Component
{
    const string Path = "UI/Screens/Misc/AllStarArena/ani_intro_AllStarArena_first";

    ClipPlayer _animation = null!;

    public bool IsPlaying => _animation.IsPlaying;

    public static UIAllStarArenaAniIntroFirst Make(Node parent) =>
        Template.Get(Path).Instantiate(parent.World, parent).Require<UIAllStarArenaAniIntroFirst>();

    public void Play_IdleBefore() => _animation.Play("ani_intro_ASA_idle_before");
    public void Play_Run() => _animation.Play("ani_intro_ASA_run");
    public void Play_IdleAfter() => _animation.Play("ani_intro_ASA_idle_after");
}
