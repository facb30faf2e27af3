namespace Fernwick;

/// <summary>The reward of one of an event's missions.</summary>
public sealed class UIMissionReward : Component
{
    const float SizeOfCurrent = 1.2f;

    Image _icon = null!, _first = null!, _second = null!;
    Text _countText = null!;
    Group _look = null!;
    Node _pair = null!, _check = null!, _glow = null!;
    GameRewardData? _reward;

    public void SetInfo(MissionData? mission, bool isRewarded, bool isCurrent)
    {
        _reward = DataManager.I.GetRewardData(mission?.rewardID ?? 0);
        if (_reward is not null) Show(RewardItems.GetRewardIconResultList(_reward));
        _look.Alpha = isRewarded ? 0.45f : 1;
        _check.Active = isRewarded;
        _countText.Node.Active = !isRewarded;
        _glow.Active = isCurrent;
        Node.Scale = new(isCurrent ? SizeOfCurrent : 1);
    }

    /// <summary>Shows one thing with its amount, or two things without their amounts.</summary>
    void Show(List<RewardItem> things)
    {
        _pair.Active = things.Count > 1;
        _icon.Node.Active = !_pair.Active;
        if (things is [var first, var second, ..])
            (_first.Picture, _second.Picture, _countText.Value) = (first.Icon, second.Icon, "");
        else if (things is [var only]) (_icon.Picture, _countText.Value) = (only.Icon, only.Amount);
    }

    void OnBtn()
    {
        if (_reward is not null) UIRewardTooltip.Show(_reward, Node);
    }
}
