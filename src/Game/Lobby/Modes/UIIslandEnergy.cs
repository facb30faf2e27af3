namespace Fernwick;

/// How much energy waits on the way to the merge board: what a level or a present brings is seen to arrive there.
public sealed class UIIslandEnergy : AUILobbyItem
{
    int _shown = -1;

    /// The fair may lie below a popup.
    public override bool IsSeen => base.IsSeen && PopupManager.I.GetCurrPopupData() is null;

    protected override void Refresh(PlayerView player)
    {
        var count = Refillable.Energy.CountNow(player) - InFlight - IslandNewsStep.WaitingEnergy;
        if (count == _shown) return;
        SetValue(_shown = count);
    }
}
