namespace Fernwick;

/// <summary>Asks before a level is given up, and shows what that costs.</summary>
public sealed class UIInGameQuitConfirm : APopup
{
    public sealed record Param(bool IsRestart);

    Text _quitText = null!;
    UIInGameLostInfo _lostInfo = null!;
    UIPanel _panel = null!;

    /// <summary>Length by which the panel is shorter if only a life would be lost.</summary>
    float _lengthOfLoss = 330;
    bool _isConfirmed;

    PopupID _popupID = PopupID.InGameQuitConfirm;

    public override PopupID PopupID => _popupID;

    /// <summary>Leaves the level. Asks first if the player would lose something.</summary>
    public static void Leave(InGameManager level, Param way)
    {
        var question = level.StartInfo.PopupOf(PopupID.InGameQuitConfirm);
        if (!UIInGameLostInfo.IsLoss(level)) Go(level, way);
        else if (!PopupManager.I.Contains(question)) PopupManager.I.Push(question, way);
    }

    static void Go(InGameManager level, Param way)
    {
        if (way.IsRestart) level.GiveUpAndRestart();
        else if (level.StartInfo.saveResult) level.GiveUp(() => level.ExitInGame());
        else level.ExitInGame();
    }

    protected override void OnUISetInfo()
    {
        _isConfirmed = false;
        _lostInfo.SetInfo(World.Get<InGameManager>());
        _panel.Stretch(_lostInfo.HasStake ? 0 : -_lengthOfLoss);
        _quitText.Key = GetParam() is Param { IsRestart: true } ? "pause.restart" : "pause.leave";
    }

    void OnBtnQuit()
    {
        _isConfirmed = true;
        Pop();
    }

    protected override void OnUIPop()
    {
        if (_isConfirmed) Go(World.Get<InGameManager>(), (Param)GetParam()!);
    }
}
