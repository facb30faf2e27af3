namespace Fernwick;

/// <summary>Introduces a new parade, opens its last wagon in a window, and hands over what the other wagons carry.</summary>
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (FindMissed() is not { Start: var start }) yield break;
        // After a level, leave out the message about the missed parade: players would think that it is about the new one.
        if (Visit.Coming is Coming.Level or Coming.Next) NoteMissed(start);
        else TellBeside(this, TellOfMissed);
    }

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (!ParadeRules.IsNeverEndingParadeOn(player)) yield break;
        var isNew = UIParadeIcon.IsParadeNew(player);
        if (isNew) yield return Introduce(Opens, Open, World.Root.Find<UIParadeIcon>());
        // A player's first wagon is only opened after they have met the parade.
        if (isNew && !IsMet || !ParadeRules.HasEarnedWagon(player)) yield break;
        if (ParadeRules.IsLastWagon(player) && !player.Record.paradeMission!.IsTold()) yield return new(AnnouncementKind.Prize, OpenLastWagon);
        else if (player.Record.GetCurrentWagon() is { goodsIDType: GoodsIDType.Reward } wagon) yield return HandOver(() => UIParade.Take(wagon));
    }

    static IEnumerator<Wait> OpenLastWagon()
    {
        Global.Player!.Record.paradeMission!.TakeNewsOfEnd();
        return Open();
    }

    static IEnumerator<Wait> Open()
    {
        Global.ChangeNotes(static notes => notes.lastShowAppearParadeTicks = GameTimeManager.UtcNow.Ticks);
        return Show(PopupID.NeverEndingParade);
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
