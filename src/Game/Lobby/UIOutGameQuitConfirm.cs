namespace Fernwick;

/// <summary>Asks whether to quit. Shows which present waits, today's or tomorrow's, and the goal that is nearest.</summary>
public sealed class UIOutGameQuitConfirm : APopup
{
    Node _host = null!, _text = null!;
    UIGoalAhead _goal = null!;
    UIDailyBonusCard _present = null!;

    public override PopupID PopupID => PopupID.OutGameQuitConfirm;

    protected override void OnUISetInfo()
    {
        var hasPresent = Global.Player is { } player && player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState();
        var isShown = hasPresent || Global.Player is { Record: var record } && OvernightPresent.IsAhead(record);
        _present.Node.Active = isShown;
        _host.Rect!.AnchoredPosition = _host.Rect.AnchoredPosition with { X = isShown ? -_present.Node.Rect!.AnchoredPosition.X : 0 };
        if (hasPresent) _present.ShowNext();
        else if (isShown) _present.ShowSurprise();
        var goal = Global.Player is { } visitor ? GoalAhead.FindForGoodbye(visitor, DailyGreeting.SubjectsOfToday) : null;
        _goal.SetInfo(goal);
        _text.Active = goal is null;
    }

    void OnBtnQuit() => World.App.RequestQuit();
}
