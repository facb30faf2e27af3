namespace Fernwick;

/// What a mission of an event brings.
public sealed class UISeasonReward : Component
{
    const float SizeOfCurrent = 1.2f;

    Image _icon = null!;
    Text _countText = null!;
    Group _look = null!;
    Node _check = null!, _glow = null!;

    public void SetInfo(MissionData? mission, bool isRewarded, bool isCurrent)
    {
        if (DataManager.I.GetRewardData(mission?.rewardID ?? 0) is { } reward && RewardItems.GetRewardIconResultList(reward) is [var first, ..])
            (_icon.Picture, _countText.Value) = (first.Icon, first.Amount);
        _look.Alpha = isRewarded ? 0.45f : 1;
        _check.Active = isRewarded;
        _countText.Node.Active = !isRewarded;
        _glow.Active = isCurrent;
        Node.Scale = new(isCurrent ? SizeOfCurrent : 1);
    }
}
