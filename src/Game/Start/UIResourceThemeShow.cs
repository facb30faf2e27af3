namespace Fernwick;

/// Greets the new season, says what there is to do in it, and leaves by itself.
public sealed class UIResourceThemeShow : APopup
{
    public sealed record Param(int ThemeID, Picture Task, string Description);

    /// Until the season's name and task can be read. It greets only once: whoever touches on from the level before shall not miss it.
    const float SeenSeconds = 1.6f;

    Text _textTitle = null!, _textDesc = null!;

    /// What the fair makes this season.
    Image _task = null!;
    ClipPlayer _animation = null!;
    double _seenAt;

    /// Touched before that: it leaves as soon as it can.
    bool _isHurried;

    public override PopupID PopupID => PopupID.ResourceThemeShow;

    /// There is nothing to miss by a touch.
    public override bool HearsMargin => true;

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        (_textTitle.Key, _task.Picture, _textDesc.Value) = ($"theme.{param.ThemeID}", param.Task, param.Description);
    }

    protected override void OnUIPush()
    {
        (_seenAt, _isHurried) = (World.Clock.Now + SeenSeconds, false);
        _animation.Play("show");
    }

    protected override bool CanClosePopup()
    {
        _isHurried = World.Clock.Now < _seenAt;
        return !_isHurried;
    }

    void OnSound(string name) => World.Sounds.Play(name);

    protected override void OnUpdate()
    {
        if (PopupData is not null && (!_animation.IsPlaying || _isHurried && World.Clock.Now >= _seenAt)) Pop();
    }
}
