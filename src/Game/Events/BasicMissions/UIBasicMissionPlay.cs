namespace Fernwick;

/// Introduces the tasks of the week.
public sealed class UIBasicMissionPlay : AUIBasicMission
{
    Text _themeText = null!, _descText = null!, _buttonText = null!;

    /// What each mission brings, and the chest of the last one.
    readonly List<UIMissionReward> _rewards = [];
    UIGauge _way = null!;
    Node _grandPrize = null!;

    /// The host says how the last ones went.
    Node _before = null!;
    Text _beforeText = null!;

    static GameRewardData? GrandPrize => BasicMissionChain.Missions[^1].GetRewardData();

    public override PopupID PopupID => PopupID.BasicMissionPlay;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _themeText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.titleID);
        _descText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.rewardDescriptionID);
        _buttonText.Value = BasicMissionChain.HasPrize ? StringDataManager.I.GetString("common.button_ok") : PrePlay.NextLevelName;
        var (missions, current) = (BasicMissionChain.Missions, BasicMissionChain.Current.currentSequence);
        for (var i = 0; i < _rewards.Count; i++) _rewards[i].SetInfo(missions.ElementAtOrDefault(i), i < current, i == current);
        _way.SetValue(current / (float)_rewards.Count);
        var before = Global.Notes!.basicMissionsDoneBefore;
        _before.Active = before > 0;
        _beforeText.Value = StringDataManager.I.GetString("basic_mission.before", before, missions.Count);
    }

    void OnBtnGrandPrize()
    {
        if (GrandPrize is { } prize) UIRewardTooltip.Show(prize, _grandPrize);
    }

    /// Who has read it while a prize waits goes back to that.
    void OnBtn()
    {
        if (BasicMissionChain.HasPrize) Pop();
        else OnBtnPlay();
    }
}
