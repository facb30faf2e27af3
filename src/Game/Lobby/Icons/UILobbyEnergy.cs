namespace Fernwick;

/// Energy for the merge board, and when more of it comes. Rewards may bring more than what time fills up.
public sealed class UILobbyEnergy : AUILobbyItem
{
    Text _remainingTimeText = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;

    protected override void Refresh(ServerUserInfo player)
    {
        var energy = MainAssetCommon.GetTimeAppliedEnergy(player);
        var remaining = energy < NetworkLogic.GetEnergyMax() ? MainAssetCommon.GetTimeToNextEnergy(player) : 0;
        var (count, seconds) = (energy - InFlight, remaining / TimeSpan.TicksPerSecond);
        if (seconds == _shownSeconds && count == _shownCount) return;
        (_shownSeconds, _shownCount) = (seconds, count);
        SetValue(count);
        _remainingTimeText.Value = remaining > 0
            ? MainAssetCommon.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString("common.full");
    }

    void OnBtnAdd() => AEnergyOffer.Show();
}
