namespace Fernwick;

/// What a goal is. Meanwhile it stands out on the board.
public sealed class UIInGameGoalInfoUnitTooltip : UIMsgModeless
{
    public override PopupID PopupID => PopupID.InGameGoalInfoUnitTooltip;

    public static void Show(UIInGameGoalInfoUnit unit)
    {
        if (DataManager.I.GetElementGoalData(unit.GoalID) is not { } goal) return;
        var level = World.Current.Get<InGameManager>();
        var text = StringDataManager.I.GetString(goal.descriptionID);
        if (Show(text, unit.Node, DirectionFlag.Bottom, "UIInGameGoalInfoUnit.OnBtn", PopupID.InGameGoalInfoUnitTooltip, level.EndHighlight))
            level.Highlight(element => element.ID == unit.GoalID || element.GroupGoalID == unit.GoalID
                || goal.tutorialElementIDs.Contains(element.ID));
    }
}
