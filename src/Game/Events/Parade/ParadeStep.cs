namespace Fernwick;

/// A new parade comes by itself, and so does the last wagon to play for. What others carry is handed over without it, but never before the player
/// has met a parade: what the first wagon brings waits for that.
public sealed class ParadeStep : ALobbyStep
{
    public override bool HasPrize => Global.Player is { } player && ParadeRules.IsNeverEndingParadeOn(player) && ParadeRules.HasEarnedWagon(player)
        && !IsUnmet(player);
    public override bool HasFeast => HasPrize && ParadeRules.IsLastWagon(Global.Player!);
    public override bool GoesOnAnywhere => HasPrize;

    bool IsUnmet(PlayerView player) => HasOpening && UIParadeIcon.IsParadeNew(player);

    public override IEnumerator<Wait> Process()
    {
        if (FindMissed() is { Start: var start })
        {
            // Whoever has won levels since they came would think of the new parade.
            if (Arrival.IsReturn) NoteMissed(start);
            else TellBeside(this, TellOfMissed);
        }
        if (Global.Player is not { } player || !ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        var isNew = UIParadeIcon.IsParadeNew(player);
        if (HasPrize && player.Record.GetCurrentWagon() is { goodsIDType: GoodsIDType.Reward } wagon)
        {
            // What was left in an open wagon would keep the next one closed. Only the last one is worth waiting for a quieter arrival.
            if (!ParadeRules.IsLastWagon(player) || player.Record.paradeMission!.IsTold())
            {
                HandOver(() => UIParade.Take(wagon));
                yield break;
            }
        }
        if (IsCrowded) yield break;
        var isOpen = HasFeast && player.Record.paradeMission!.TakeNewsOfEnd();
        if (!isOpen && !(isNew && MayInvite)) yield break;
        if (isNew) yield return Wait.For(ShowNew(World.Root.FindAll<UIParadeIcon>(true).FirstOrDefault(), PopupID.NeverEndingParade, note: Note));
        else
        {
            Note();
            yield return Wait.For(Show(PopupID.NeverEndingParade));
        }

        static void Note() => Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
    }

    static (long Start, int Opened, int All)? FindMissed() => Global.Player is { } player
        && ParadeRules.FindMissed(player.Record, GameTimeManager.UtcNow) is { } missed && missed.Start > Global.Notes!.toldMissedParadeTicks
        ? missed : null;

    static void TellOfMissed()
    {
        if (FindMissed() is not var (start, opened, all)) return;
        NoteMissed(start);
        var isNextHere = Global.Player!.Record.paradeStartTicks != start;
        ToastManager.I.Show(StringDataManager.I.GetString(isNextHere ? "parade.new" : "parade.gone", opened, all));
    }

    static void NoteMissed(long start) => Global.ChangeNotes(notes => notes.toldMissedParadeTicks = start);
}
