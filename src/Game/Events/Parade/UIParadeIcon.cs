namespace Fernwick;

/// The way to the parade while it passes.
public sealed class UIParadeIcon : AUILobbyIcon, IForcedOffer
{
    protected override bool IsOpen(PlayerView player) => ParadeRules.IsNeverEndingParadeOn(player);
    protected override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);

    /// It has neither come by itself nor been looked at, and something is left to play for: the player may have seen it on another computer.
    public static bool IsParadeNew(PlayerView player) => ParadeRules.HasWagonToPlayFor(player)
        && Math.Max(Global.Notes!.lastShowAppearParadeTicks, Global.Notes.lastOpenedParadeTicks) < player.Record.paradeStartTicks;
    protected internal override bool IsNew(PlayerView player) => IsParadeNew(player);

    /// What is only for sale leaves nothing to do.
    protected override float GetProgress(PlayerView player) =>
        ParadeRules.HasWagonToPlayFor(player) ? player.Record.paradeMission.GetPartDone() : 1;

    protected override int GetAlertCount(PlayerView player) => ParadeRules.HasEarnedWagon(player) ? 1 : 0;

    /// To a new parade, and now and then as long as a wagon can be won: nobody is called for what is only for sale.
    protected override bool Invites(PlayerView player)
    {
        if (!ParadeRules.HasWagonToPlayFor(player)) return false;
        var (opened, pause) = (Global.Notes!.lastOpenedParadeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedIconBadgeCooltime * TimeSpan.TicksPerMinute);
        return opened < player.Record.paradeStartTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - opened >= pause;
    }

    /// While it passes, it also invites by itself, once something has been done for the next wagon.
    public ContentsOpenType Type => ContentsOpenType.NeverEndingParade;
    public bool IsDue(PlayerView player) => ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime is > 0 and var minutes
        && player.Record.paradeMission is { progress: > 0 }
        && GameTimeManager.HasPassed(Global.Notes!.lastShowAppearParadeTicks, minutes);

    public void OpenByItself()
    {
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        PopupManager.I.Push(PopupID.NeverEndingParade, null, ALobbyStep.DIMMER_ID, comesByItself: true);
    }

    protected internal override PopupID Opens => PopupID.NeverEndingParade;
}
