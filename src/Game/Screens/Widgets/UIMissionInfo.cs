namespace Fernwick;

/// What a mission asks for, and how far it is.
public sealed class UIMissionInfo : Component
{
    Image _icon = null!;
    Text? _descText = null;
    UICountGauge _gauge = null!;

    /// Seen once it is done.
    Node? _done = null;

    UIRewardRow? _reward = null;

    public void SetInfo(MissionData row, int progress)
    {
        _icon.Picture = row.GetIcon();
        _descText?.Value = row.GetDescription();
        _reward?.SetInfo(row.GetRewardData());
        _gauge.Show(Math.Min(progress, row.missionGoalCount), row.missionGoalCount);
        _done?.Active = progress >= row.missionGoalCount;
    }

    /// The gauge runs on to there.
    public IEnumerator<Wait> ShowInfo(MissionData row, int progress)
    {
        yield return Wait.For(_gauge.Run(Math.Min(progress, row.missionGoalCount), row.missionGoalCount));
        _done?.Active = progress >= row.missionGoalCount;
    }
}
