namespace Fernwick;

/// The first time that the player comes home on a day, from a level or the island, the bonus opens by itself, whatever else there is and
/// however fast the player goes on: only a chest on the way to the next level lets it wait for one more. So it does for who is here when the day
/// begins.
public sealed class DailyBonusStep : ALobbyStep
{
    public override bool HasPrize => true;

    public override IEnumerator<Wait> Process()
    {
        if (Arrival is { IsBeforePresent: true } or { GoesOn: true, HasOpened: true }) yield break;
        if (Global.Player?.CanObtainDailyBonus(GameTimeManager.UtcNow) is not true) yield break;
        if (Global.Notes!.dailyBonusShownDay == Calendar.Today) yield break;
        Global.ChangeNotes(static notes => notes.dailyBonusShownDay = Calendar.Today);
        yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
