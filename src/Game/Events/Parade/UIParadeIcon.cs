namespace Fernwick;

/// <summary>The icon of the parade while it passes.</summary>
public sealed class UIParadeIcon : AUILobbyIcon, IForcedOffer
{
    protected override bool IsOpen(PlayerView player) => ParadeRules.IsNeverEndingParadeOn(player);
    protected override long GetEndTicks(PlayerView player) => ParadeRules.GetNeverEndingParadeEndTicks(player);

    /// <summary>True if the player has not seen this parade on this computer, and a wagon is left to play for. If none is left, the player has
    /// already played the parade on another computer.</summary>
    public static bool IsParadeNew(PlayerView player) => ParadeRules.HasWagonToPlayFor(player)
        && Math.Max(Global.Notes!.lastShowAppearParadeTicks, Global.Notes.lastOpenedParadeTicks) < player.Record.paradeStartTicks;
    protected internal override bool IsNew(PlayerView player) => IsParadeNew(player);

    /// <summary>Returns a full gauge if only wagons for sale are left, since there is nothing more to do.</summary>
    protected override float GetProgress(PlayerView player) =>
        ParadeRules.HasWagonToPlayFor(player) ? player.Record.paradeMission.GetPartDone() : 1;

    protected override int GetAlertCount(PlayerView player) => ParadeRules.HasEarnedWagon(player) ? 1 : 0;

    /// <summary>True for a new parade, and now and then while a wagon can be won. False if only wagons for sale are left.</summary>
    protected override bool Invites(PlayerView player)
    {
        if (!ParadeRules.HasWagonToPlayFor(player)) return false;
        var (opened, pause) = (Global.Notes!.lastOpenedParadeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedIconBadgeCooltime * TimeSpan.TicksPerMinute);
        return opened < player.Record.paradeStartTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - opened >= pause;
    }

    // ---- opening by itself, now and then, once the next wagon has some progress
    public ContentsOpenType Type => ContentsOpenType.NeverEndingParade;
    public bool IsDue(PlayerView player) => ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime is > 0 and var minutes
        && player.Record.paradeMission is { progress: > 0 }
        && GameTimeManager.HasPassed(Global.Notes!.lastShowAppearParadeTicks, minutes);

    public void OpenByItself()
    {
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        PopupManager.I.Push(PopupID.NeverEndingParade, null, ALobbyStep.DimmerID, comesByItself: true);
    }

    protected internal override PopupID Opens => PopupID.NeverEndingParade;
}
