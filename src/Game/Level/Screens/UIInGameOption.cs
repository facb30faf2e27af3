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

    /// A level that nobody asked for, and nobody played, is left without a question.
    void OnBtnBackToLobby()
    {
        var level = World.Get<InGameManager>();
        if (level.StartInfo.beganByItself) level.GiveUp(() => level.ExitInGame());
        else Ask(isRestart: false);
    }

    void OnBtnRetry() => Ask(isRestart: true);

    void Ask(bool isRestart)
    {
        var question = World.Get<InGameManager>().StartInfo.PopupOf(PopupID.InGameQuitConfirm);
        PopupManager.I.Replace(question, new UIInGameQuitConfirm.Param(isRestart));
    }
}
