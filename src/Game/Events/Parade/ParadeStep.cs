namespace Fernwick;

/// A new parade comes by itself, and so does a wagon that has opened.
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || !ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        // What was left in an open wagon would keep the next one closed.
        if (ParadeRules.HasEarnedWagon(player) && player.Record.paradeMission!.IsTold()
            && player.Record.GetCurrentWagon() is { goodsIDType: GoodsIDType.Reward } wagon)
        {
            yield return UIParade.Take(wagon);
            yield break;
        }
        if (IsCrowded) yield break;
        var isNew = UIParadeIcon.IsParadeNew(player);
        var isOpen = ParadeRules.HasEarnedWagon(player) && player.Record.paradeMission!.TakeNewsOfEnd();
        if (!isNew && !isOpen) yield break;
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        yield return Wait.For(isNew ? ShowNew(World.Root.FindAll<UIParadeIcon>(true).FirstOrDefault(), PopupID.NeverEndingParade)
            : Show(PopupID.NeverEndingParade));
    }
}
