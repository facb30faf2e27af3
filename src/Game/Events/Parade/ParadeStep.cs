namespace Fernwick;

/// A new parade comes by itself, and later again for those who have left cards behind.
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (IsCrowded || Global.Player is not { } player || Global.Notes is not { } notes || !ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        var (shown, pause) = (notes.lastShowAppearNeverEndingParadeTimeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime);
        if (shown >= player.NeverEndingParadeStartTimeTicks && (pause <= 0 || !GameTimeManager.HasPassed(shown, pause))) yield break;
        Global.ChangeNotes(static notes => notes.lastShowAppearNeverEndingParadeTimeTicks = GameTimeManager.UtcNow.Ticks);
        World.Sounds.Play("sfx_starPath_icon_pop");
        yield return Wait.For(Show(PopupID.NeverEndingParade));
    }
}
