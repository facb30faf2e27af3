namespace Fernwick;

/// What a goal is. Meanwhile it stands out on the board, which is left free: the text lies over the goals, and shows this one once more.
public sealed class UIInGameGoalInfoUnitTooltip : UIMsgModeless
{
    /// What picture and words take up of the panel.
    static readonly Vector2 room = new(646, 96);

    public override PopupID PopupID => PopupID.InGameGoalInfoUnitTooltip;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        SetSize(room);
    }

    /// The curtain is for who has asked: the touch that lifts it is no move.
    public static void Show(UIInGameGoalInfoUnit unit, bool isAsked = true) => Show(unit.GoalID, unit.Icon, isAsked);

    public static void Show(int goalID, Picture? icon, bool isAsked)
    {
        if (DataManager.I.GetElementGoalData(goalID) is not { } goal) return;
        var level = World.Current.Get<InGameManager>();
        var text = StringDataManager.I.GetString(goal.descriptionID);
        // Who hasn't asked wants to see the goals again.
        var param = new Param { Contents = text, Icon = icon, onCloseAction = isAsked ? Close : null, ComesByItself = !isAsked };
        var panel = World.Current.FindTag("Goals")!;
        if (PopupManager.I.PushModeless(PopupID.InGameGoalInfoUnitTooltip, param, panel, DirectionFlag.Bottom, "UIInGameGoalInfoUnit.OnBtn")
            && isAsked)
            level.HighlightGoal(goalID);

        void Close()
        {
            if (level.BoardCoverManager.IsShown) level.InputController.IgnoreTouch();
            level.EndHighlight();
        }
    }
}
