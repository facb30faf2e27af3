namespace Fernwick;

/// <summary>Introduces the fair tasks.</summary>
public sealed class UIBasicMissionPlay : AUIBasicMission
{
    Text _themeText = null!, _buttonText = null!;

    /// <summary>The rewards of all missions; the last one is in a chest.</summary>
    readonly List<UIMissionReward> _rewards = [];
    UIGauge _way = null!;
    Node _grandPrize = null!;
    UIRewardRow _grandPrizeThings = null!;

    /// <summary>The mission after the current one.</summary>
    Node _next = null!;
    Image _nextIcon = null!;
    Text _nextText = null!;

    /// <summary>The thing from the last finished mission, which the visitor holds.</summary>
    Image _brought = null!;

    /// <summary>Praise for players who have done most of the last tasks.</summary>
    Node _before = null!;
    Text _beforeText = null!;

    static GameRewardData? GrandPrize => BasicMissionChain.Missions[^1].GetRewardData();

    public override PopupID PopupID => PopupID.BasicMissionPlay;

    protected override void OnUISetInfo()
    {
        base.OnUISetInfo();
        _themeText.Value = StringDataManager.I.GetString(BasicMissionChain.Row.titleID);
        _buttonText.Value = BasicMissionChain.HasPrize ? StringDataManager.I.GetString("common.button_ok") : PrePlay.NextLevelName;
        var (missions, current) = (BasicMissionChain.Missions, BasicMissionChain.Current.currentSequence);
        for (var i = 0; i < _rewards.Count; i++) _rewards[i].SetInfo(missions.ElementAtOrDefault(i), i < current, i == current);
        _way.SetValue(current / (float)_rewards.Count);
        _grandPrizeThings.SetInfo(GrandPrize);
        _brought.Node.Active = current > 0;
        if (current > 0) _brought.Picture = missions[current - 1].GetIcon();
        ShowNext(missions.ElementAtOrDefault(current + 1));
        var before = Global.Notes!.basicMissionsDoneBefore;
        _before.Active = before > missions.Count / 2;
        _beforeText.Value = StringDataManager.I.GetString("basic_mission.before", before, missions.Count);
    }

    void ShowNext(MissionData? next)
    {
        _next.Active = next is not null;
        if (next is not null) (_nextIcon.Picture, _nextText.Value) = (next.GetIcon(), next.GetDescription());
    }

    void OnBtnGrandPrize()
    {
        if (GrandPrize is { } prize) UIRewardTooltip.Show(prize, _grandPrize);
    }

    /// <summary>If a reward waits, returns to the popup where it can be collected.</summary>
    void OnBtn()
    {
        if (BasicMissionChain.HasPrize) Pop();
        else OnBtnPlay();
    }
}
