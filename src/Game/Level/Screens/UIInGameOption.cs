namespace Fernwick;

/// <summary>The menu of a level, which stops the time: sounds, a new start, and the way out.</summary>
public sealed class UIInGameOption : APopup
{
    UIPanel _panel = null!;
    UILevelIcons _levelIcons = null!;
    float _originTimeScale = 1;

    public override PopupID PopupID => PopupID.InGameOption;

    /// <summary>Shows the progress of everything that this level brings forward, but only if leaving would lose some of it. The sheet grows
    /// downwards, so that the buttons stay in their places.</summary>
    protected override void OnUISetInfo()
    {
        var level = World.Get<InGameManager>();
        _levelIcons.Node.Active = level.StartInfo.applyContents && Global.Player is { } player
            && _levelIcons.ShowStake(UIInGameLostInfo.LostBy(level, player));
        var length = _levelIcons.Node.Active ? _levelIcons.Length : 0;
        _panel.Stretch(length, length / 2);
    }

    protected override void OnUIEnable()
    {
        _originTimeScale = World.Clock.Scale;
        World.Clock.Scale = 0;
    }

    /// <summary>Lets the time go on while touches are blocked, such as by a skill whose gauge was full when the menu opened:
    /// the skill could never end otherwise.</summary>
    protected override void OnUpdate()
    {
        var isBlocked = TopDimmer.I.IsEnabled();
        if (isBlocked != World.Clock.Scale > 0) World.Clock.Scale = isBlocked ? _originTimeScale : 0;
    }

    protected override void OnUIDisable() => World.Clock.Scale = _originTimeScale;

    void OnBtnBackToLobby() => Leave(isRestart: false);
    void OnBtnRetry() => Leave(isRestart: true);

    void Leave(bool isRestart)
    {
        var level = World.Get<InGameManager>();
        Pop();
        level.WhenAtRest(() => UIInGameQuitConfirm.Leave(level, new(isRestart)));
    }
}
