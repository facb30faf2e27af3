namespace Fernwick;

/// What a mission on the way of an event brings.
public sealed class UIMissionReward : Component
{
    const float SizeOfCurrent = 1.2f;

    Image _icon = null!;
    Text _countText = null!;
    Group _look = null!;
    Node _check = null!, _glow = null!;
    GameRewardData? _reward;

    public void SetInfo(MissionData? mission, bool isRewarded, bool isCurrent)
    {
        _reward = DataManager.I.GetRewardData(mission?.rewardID ?? 0);
        if (_reward is not null && RewardItems.GetRewardIconResultList(_reward) is [var first, ..])
            (_icon.Picture, _countText.Value) = (first.Icon, first.Amount);
        _look.Alpha = isRewarded ? 0.45f : 1;
        _check.Active = isRewarded;
        _countText.Node.Active = !isRewarded;
        _glow.Active = isCurrent;
        Node.Scale = new(isCurrent ? SizeOfCurrent : 1);
    }

    /// There is room for the first thing only.
    void OnBtn()
    {
        if (_reward is not null) UIRewardTooltip.Show(_reward, Node);
    }
}
