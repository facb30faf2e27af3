namespace Fernwick;

/// <summary>Counter of energy at the button to the merge board. Energy from levels and presents flies here.</summary>
public sealed class UIIslandEnergy : AUILobbyItem
{
    int _shown = -1;

    /// <summary>True if the counter is visible, and no popup covers the fair.</summary>
    public override bool IsSeen => base.IsSeen && PopupManager.I.GetCurrPopupData() is null;

    protected override void Refresh(PlayerView player)
    {
        var count = Refillable.Energy.CountNow(player) - InFlight - IslandNewsStep.WaitingEnergy;
        if (count == _shown) return;
        SetValue(_shown = count);
    }
}
