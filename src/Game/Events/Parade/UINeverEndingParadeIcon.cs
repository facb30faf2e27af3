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

    /// A new parade wants to be seen, and later again by those who have left cards behind.
    public static bool IsDue(PlayerView player, PlayerNotes notes)
    {
        var (shown, pause) = (notes.lastShowAppearNeverEndingParadeTimeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime * TimeSpan.TicksPerMinute);
        return ParadeRules.IsNeverEndingParadeOn(player)
            && (shown < player.NeverEndingParadeStartTimeTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - shown >= pause);
    }

    public static void Show(string topDimmerID)
    {
        Global.ChangeNotes(static notes => notes.lastShowAppearNeverEndingParadeTimeTicks = GameTimeManager.UtcNow.Ticks);
        World.Current.Sounds.Play("sfx_starPath_icon_pop");
        PopupManager.I.Push(PopupID.NeverEndingParade, prevTopDimmerID: topDimmerID);
    }

    public override void OnBtn() => PopupManager.I.Push(PopupID.NeverEndingParade);
}
