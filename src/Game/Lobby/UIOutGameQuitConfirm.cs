namespace Fernwick;

/// Really? Whoever has had today's bonus sees what tomorrow brings, and everybody what is nearest to its end.
public sealed class UIOutGameQuitConfirm : APopup
{
    Node _host = null!, _text = null!;
    UIGoalAhead _goal = null!;
    UIDailyBonusCard _tomorrow = null!;

    public override PopupID PopupID => PopupID.OutGameQuitConfirm;

    protected override void OnUISetInfo()
    {
        var reward = Global.Player is { } player && player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState()
            && !player.CanObtainDailyBonus(GameTimeManager.UtcNow) ? DailyBonusRules.GetNextReward(player) : null;
        _tomorrow.Node.Active = reward is not null;
        _host.Rect!.AnchoredPosition = _host.Rect.AnchoredPosition with { X = reward is null ? 0 : -_tomorrow.Node.Rect!.AnchoredPosition.X };
        if (reward is not null) _tomorrow.SetInfo(0, reward, 0, isToday: false);
        var goal = Global.Player is { } visitor ? GoalAhead.FindAll(visitor).FirstOrDefault() : null;
        _goal.SetInfo(goal);
        _text.Active = goal is null;
    }

    void OnBtnQuit() => Global.I.Quit();
}
