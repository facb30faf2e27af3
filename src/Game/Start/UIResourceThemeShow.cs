namespace Fernwick;

/// Greets the new season, says what there is to do in it, and leaves by itself.
public sealed class UIResourceThemeShow : APopup
{
    Text _textTitle = null!, _textDesc = null!;
    ClipPlayer _animation = null!;

    public override PopupID PopupID => PopupID.ResourceThemeShow;

    protected override void OnUISetInfo()
    {
        var (theme, desc) = ((int, string))GetParam()!;
        (_textTitle.Key, _textDesc.Key) = ($"theme.{theme}", desc);
    }

    protected override void OnUIPush() => _animation.Play("show");

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnUpdate()
    {
        if (PopupData is not null && !_animation.IsPlaying) Pop();
    }
}
