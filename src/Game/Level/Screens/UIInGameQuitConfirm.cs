namespace Fernwick;

/// What it costs to give up a level.
public sealed class UIInGameQuitConfirm : APopup
{
    public sealed record Param(bool IsRestart);

    Text _quitText = null!;
    UIInGameLostInfo _lostInfo = null!;
    UIPanel _panel = null!;

    /// What the panel is shorter by while no more than the life is at stake.
    float _lengthOfLoss = 330;
    bool _confirm;

    PopupID _popupID = PopupID.InGameQuitConfirm;

    public override PopupID PopupID => _popupID;

    /// Asks once if something is lost. Who loses nothing isn't asked.
    public static void Leave(InGameManager level, Param way)
    {
        var question = level.StartInfo.PopupOf(PopupID.InGameQuitConfirm);
        if (!UIInGameLostInfo.IsLoss(level)) Go(level, way);
        else if (!PopupManager.I.Contains(question)) PopupManager.I.Push(question, way);
    }

    static void Go(InGameManager level, Param way)
    {
        if (way.IsRestart) level.GiveUpAndRestart();
        else level.GiveUp(() => level.ExitInGame());
    }

    protected override void OnUISetInfo()
    {
        _confirm = false;
        _lostInfo.SetInfo(World.Get<InGameManager>());
        _panel.Stretch(_lostInfo.HasStake ? 0 : -_lengthOfLoss);
        _quitText.Key = GetParam() is Param { IsRestart: true } ? "pause.restart" : "pause.leave";
    }

    void OnBtnQuit()
    {
        _confirm = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        if (_confirm) Go(World.Get<InGameManager>(), (Param)GetParam()!);
    }
}
