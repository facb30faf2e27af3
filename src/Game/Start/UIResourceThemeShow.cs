namespace Fernwick;

/// <summary>Greets the player with the new season, says what there is to do in it, and closes by itself.</summary>
public sealed class UIResourceThemeShow : APopup
{
    public sealed record Param(int ThemeID, Picture Task, string Description);

    /// <summary>Seconds before a touch can close the popup. It is shown only once,
    /// and a player who still taps from the last level would miss it.</summary>
    const float SeenSeconds = 1.6f;

    Text _textTitle = null!, _textDesc = null!;

    /// <summary>Icon of the season's event that the popup introduces.</summary>
    Image _task = null!;
    ClipPlayer _animation = null!;
    double _seenAt;

    /// <summary>True after a touch that came too early: the popup then closes as soon as touches count.</summary>
    bool _isHurried;

    public override PopupID PopupID => PopupID.ResourceThemeShow;

    /// <summary>A touch beside the popup may always close it: nothing is lost by that.</summary>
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
