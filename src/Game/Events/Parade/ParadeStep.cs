namespace Fernwick;

/// A new parade comes by itself, and so does a wagon that has opened.
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (IsCrowded || Global.Player is not { } player || Global.Notes is not { } notes || !ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        var isNew = notes.lastShowAppearParadeTicks < player.Record.paradeStartTicks;
        var isOpen = ParadeRules.HasEarnedWagon(player) && player.Record.paradeMission!.TakeNewsOfEnd();
        if (!isNew && !isOpen) yield break;
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        World.Sounds.Play("sfx_starPath_icon_pop");
        yield return Wait.For(Show(PopupID.NeverEndingParade));
    }
}
