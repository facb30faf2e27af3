namespace Fernwick;

/// The level stands still: sounds, a new start, or the way out.
public sealed class UIInGameOption : APopup
{
    UIPanel _panel = null!;
    UILevelIcons _levelIcons = null!;
    float _originTimeScale = 1;

    public override PopupID PopupID => PopupID.InGameOption;

    /// What this level counts for, if it is won.
    protected override void OnUISetInfo()
    {
        var level = World.Get<InGameManager>().StartInfo;
        var hasIcons = _levelIcons.SetInfo(level.applyContents ? Global.Player : null, level.levelCategoryID);
        _panel.Stretch(hasIcons ? UILevelIcons.Length : 0);
    }

    protected override void OnUIEnable()
    {
        _originTimeScale = World.Clock.Scale;
        World.Clock.Scale = 0;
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
