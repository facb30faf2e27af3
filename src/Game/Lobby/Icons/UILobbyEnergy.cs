namespace Fernwick;

/// <summary>Counter of energy for the merge board, with the time until more comes. Rewards can bring the energy above its maximum.</summary>
public sealed class UILobbyEnergy : AUILobbyItem
{
    Text _remainingTimeText = null!;
    long _shownSeconds = -1;
    int _shownCount = -1;

    protected override void Refresh(PlayerView player)
    {
        var energy = Refillable.Energy.CountNow(player);
        var remaining = Refillable.Energy.MissingNow(player) > 0 ? Refillable.Energy.TimeToNext(player) : 0;
        var (count, seconds) = (energy - InFlight, remaining / TimeSpan.TicksPerSecond);
        if (seconds == _shownSeconds && count == _shownCount) return;
        (_shownSeconds, _shownCount) = (seconds, count);
        SetValue(count);
        _remainingTimeText.Value =
            remaining > 0 ? Formats.GetRemainingTimeFormatInDoubleScore(remaining) : StringDataManager.I.GetString("common.full");
    }

    void OnBtnAdd() => AEnergyOffer.Show();
}
