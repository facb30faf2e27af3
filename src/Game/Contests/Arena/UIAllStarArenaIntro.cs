namespace Fernwick;

/// <summary>A curtain between the fair and the arena.</summary>
public sealed class UIAllStarArenaIntro : APopup
{
    /// <summary>`OnCovered`: called as soon as the curtain hides everything.</summary>
    public sealed record Param(Action OnCovered);

    ClipPlayer _animation = null!;

    public override PopupID PopupID => PopupID.AllStarArenaIntro;
    protected override bool CanClosePopup() => false;

    protected override void OnUIPush()
    {
        World.Sounds.Play("sfx_allStarArena_loadingCarpet");
        _animation.Play();
    }

    void OnAnimationParameterizedEvent(string text)
    {
        if (text != "onCovered") return;
        ((Param)GetParam()!).OnCovered();
        StartRoutine(ProcessOpen());
    }

    IEnumerator<Wait> ProcessOpen()
    {
        while (_animation.IsPlaying) yield return Wait.NextFrame;
        Pop();
    }
}
