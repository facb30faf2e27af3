namespace Fernwick;

/// The way to the parade while it passes.
public sealed class UINeverEndingParadeIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) => ParadeRules.IsNeverEndingParadeOn(player);
    protected override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);

    /// It calls again now and then, as long as there are cards.
    protected override int GetAlertCount(PlayerView player)
    {
        var (opened, pause) = (Global.Notes!.lastOpenedNeverEndingParadeTimeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedIconBadgeCooltime * TimeSpan.TicksPerMinute);
        return opened < player.NeverEndingParadeStartTimeTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - opened >= pause ? 1 : 0;
    }

    public override void OnBtn() => PopupManager.I.Push(PopupID.NeverEndingParade);
}
