namespace Fernwick;

/// Greets the new season, and leaves by itself.
public sealed class UIResourceThemeShow : APopup
{
    Text _textTitle = null!;
    ClipPlayer _animation = null!;

    public override PopupID PopupID => PopupID.ResourceThemeShow;

    protected override void OnUISetInfo() => _textTitle.Key = $"theme.{GetParam()}";
    protected override void OnUIPush() => _animation.Play("show");

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnUpdate()
    {
        if (PopupData is not null && !_animation.IsPlaying) Pop();
    }
}
