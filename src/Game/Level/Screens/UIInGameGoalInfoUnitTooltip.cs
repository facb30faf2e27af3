namespace Fernwick;

/// What a goal is. Meanwhile it stands out on the board. The bubble hangs lower than the plate of the level, so it shows the goal once more.
public sealed class UIInGameGoalInfoUnitTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.InGameGoalInfoUnitTooltip;

    public static void Show(UIInGameGoalInfoUnit unit)
    {
        if (DataManager.I.GetElementGoalData(unit.GoalID) is not { } goal) return;
        var level = World.Current.Get<InGameManager>();
        var text = StringDataManager.I.GetString(goal.descriptionID);
        var param = new Param { Contents = text, Icon = unit.Icon, onCloseAction = level.EndHighlight };
        if (PopupManager.I.PushModeless(PopupID.InGameGoalInfoUnitTooltip, param, unit.Node, DirectionFlag.Bottom, "UIInGameGoalInfoUnit.OnBtn"))
            level.Highlight(element => element.ID == unit.GoalID || element.GroupGoalID == unit.GoalID
                || goal.tutorialElementIDs.Contains(element.ID));
    }
}
