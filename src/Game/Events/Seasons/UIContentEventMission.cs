namespace Fernwick;

/// What brings the next part of a decoration, and how far it has come.
public sealed class UIContentEventMission : Component
{
    const float GaugeSpeed = 0.8f;

    Image _icon = null!;
    Text _textDescription = null!, _textCount = null!;
    UIGauge _gauge = null!;
    int _goal;

    public void SetInfo(ServerUserData.MissionData mission, int progress)
    {
        if (DataManager.I.GetMissionData(mission.ID) is not { } row) return;
        _goal = row.missionGoalCount;
        _icon.Picture = row.GetIcon();
        _textDescription.Value = row.GetDescription();
        _gauge.SetValue(Math.Min(1, progress / (float)_goal));
        ShowCount();
    }

    /// Runs on to where the mission stands now.
    public IEnumerator<Wait> ProcessShowProgress(ServerUserData.MissionData mission)
    {
        _gauge.ShowGaugeMove(Math.Min(1, mission.progress / (float)_goal), GaugeSpeed);
        while (_gauge.IsPlaying)
        {
            ShowCount();
            yield return Wait.NextFrame;
        }
        ShowCount();
    }

    void ShowCount() => _textCount.Value = $"{MathF.Round(_gauge.GetValue() * _goal)} / {_goal}";
}
