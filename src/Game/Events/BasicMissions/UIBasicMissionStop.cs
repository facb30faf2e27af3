namespace Fernwick;

/// <summary>A mission on the way through the week.</summary>
public sealed class UIBasicMissionStop : Component
{
    /// <summary>The line to the stop below.</summary>
    Node _bridge = null!, _lit = null!;

    Node _off = null!, _now = null!, _done = null!, _row = null!, _rowNow = null!, _check = null!;
    Text _orderText = null!, _descText = null!;
    UIRewardRow _reward = null!;
    UIBasicMissionBox _box = null!;

    /// <summary>`place`: below 0 for finished missions, 0 for the current one, above 0 for later ones.
    /// `isDone`: true if the current one is finished, too.</summary>
    public void SetInfo(int order, MissionData mission, BasicMissionSequenceData row, int place, bool isDone)
    {
        (_bridge.Active, _lit.Active) = (order > 1, place <= 0);
        (_done.Active, _now.Active, _off.Active) = (place < 0, place == 0, place > 0);
        (_check.Active, _rowNow.Active, _row.Active) = (place < 0, place == 0, place != 0);
        _orderText.SetNumber(order);
        // The popup shows the current mission above the stops, so it needs no description here.
        _descText.Value = place > 0 ? mission.GetDescription()
            : StringDataManager.I.GetString(place < 0 || isDone ? "basic_mission.done" : "basic_mission.here");

        var present = mission.GetRewardData();
        _reward.SetInfo(present);
        _reward.Node.Active = !_box.SetInfo(place < 0 ? BasicMissionBoxSpriteType.None : row.boxSpriteType, present) && place >= 0;
    }
}
