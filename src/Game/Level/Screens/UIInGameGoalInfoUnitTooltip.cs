namespace Fernwick;

/// <summary>Explains a goal, and highlights its elements on the board meanwhile. The explanation covers the goals, but not the board.</summary>
public sealed class UIInGameGoalInfoUnitTooltip : UIMsgModeless
{
    /// <summary>Size of the picture and the text in the panel.</summary>
    static readonly Vector2 _room = new(646, 96);

    public override PopupID PopupID => PopupID.InGameGoalInfoUnitTooltip;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        SetSize(_room);
    }

    /// <summary>`isAsked`: true if the player has tapped the goal. Then the board is dimmed,
    /// and the touch that closes the explanation is no move.</summary>
    public static void Show(UIInGameGoalInfoUnit unit, bool isAsked = true) => Show(unit.GoalID, unit.Icon, isAsked);

    public static void Show(int goalID, Picture? icon, bool isAsked)
    {
        if (DataManager.I.GetElementGoalData(goalID) is not { } goal) return;
        var level = World.Current.Get<InGameManager>();
        var text = StringDataManager.I.GetString(goal.descriptionID);
        // `ComesByItself`: closes once the text has been read, to show the goals again.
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
