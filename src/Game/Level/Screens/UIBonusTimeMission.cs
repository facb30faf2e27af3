namespace Fernwick;

/// The mission of the week while the moves that are left are spent: what the level has done for it, and what each move adds.
public sealed class UIBonusTimeMission : Component
{
    Image _icon = null!;
    Text _countText = null!, _multiplierText = null!;
    TweenAnimation _change = null!;

    PlayerView? _before;
    int _moves;

    /// Only a mission that the level has brought forward is shown.
    public void SetInfo(PlayerView? before)
    {
        (_before, _moves) = (before, World.Get<InGameManager>().GoalManager.MoveCount);
        Node.Active = before?.BasicMissionData is { ID: not 0, currentMissionData: { } mission }
            && Global.Player!.BasicMissionData.currentMissionData is { } now && now.UID == mission.UID && now.progress > mission.progress;
        if (!Node.Active) return;
        _icon.Picture = DataManager.I.GetMissionData(before!.BasicMissionData.currentMissionData!.ID)!.GetIcon();
        _countText.Value = "";
        Show(_moves);
    }

    /// How it would stand if only the moves counted that are spent.
    public void Show(int movesLeft)
    {
        if (!Node.Active) return;
        var spent = _moves - movesLeft;
        var after = movesLeft == 0 ? Global.Player! : LevelCalls.AfterMissionsOf(World.Get<InGameManager>(), _before!, spent);
        var mission = after.BasicMissionData.currentMissionData!;
        var count = $"{mission.progress}/{DataManager.I.GetMissionData(mission.ID)!.missionGoalCount}";
        var weight = DataManager.I.GetBasicMissionData(after.BasicMissionData.ID)?.moveCountWeight ?? 0;
        _multiplierText.Value = weight * spent > 0 ? Formats.GetCountText(weight * spent) : "";
        if (count == _countText.Value) return;
        _countText.Value = count;
        _change.Restart();
    }
}
