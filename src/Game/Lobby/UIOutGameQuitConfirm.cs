namespace Fernwick;

/// Good-bye. Everybody sees which present waits, today's or tomorrow's, and what is nearest to its end.
public sealed class UIOutGameQuitConfirm : APopup
{
    Node _host = null!, _text = null!;
    UIGoalAhead _goal = null!;
    UIDailyBonusCard _present = null!;

    public override PopupID PopupID => PopupID.OutGameQuitConfirm;

    protected override void OnUISetInfo()
    {
        var isShown = Global.Player is { } player && player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState();
        _present.Node.Active = isShown;
        _host.Rect!.AnchoredPosition = _host.Rect.AnchoredPosition with { X = isShown ? -_present.Node.Rect!.AnchoredPosition.X : 0 };
        if (isShown) _present.ShowNext();
        var goal = Global.Player is { } visitor ? GoalAhead.FindForGoodbye(visitor, DailyGreeting.SubjectsOfToday) : null;
        _goal.SetInfo(goal);
        _text.Active = goal is null;
    }

    void OnBtnQuit() => Global.I.Quit();
}
