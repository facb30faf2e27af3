namespace Fernwick;

/// A new parade comes by itself, and so does a wagon that has opened.
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || Global.Notes is not { } notes || !ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        // What was left in an open wagon would keep the next one closed.
        if (ParadeRules.HasEarnedWagon(player) && player.Record.paradeMission!.IsTold()
            && player.Record.GetCurrentWagon() is { goodsIDType: GoodsIDType.Reward } wagon)
        {
            yield return UIParade.Take(wagon);
            yield break;
        }
        if (IsCrowded) yield break;
        var isNew = notes.lastShowAppearParadeTicks < player.Record.paradeStartTicks;
        var isOpen = ParadeRules.HasEarnedWagon(player) && player.Record.paradeMission!.TakeNewsOfEnd();
        if (!isNew && !isOpen) yield break;
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        if (isNew)
        {
            World.Sounds.Play("sfx_starPath_icon_pop");
            if (World.Root.Find<UIParadeIcon>() is { } icon) yield return icon.Sign.Swing();
        }
        yield return Wait.For(Show(PopupID.NeverEndingParade));
    }
}
