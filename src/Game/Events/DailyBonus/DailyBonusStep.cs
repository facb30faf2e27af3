namespace Fernwick;

/// The first time that the player comes home on a day, from a level or the island, the bonus opens by itself, whatever else there is: only who is
/// off to the next level gets that first. So it does for who is here when the day begins.
public sealed class DailyBonusStep : ALobbyStep
{
    public override bool HasPrize => true;

    public override IEnumerator<Wait> Process()
    {
        if (Arrival is { IsBeforePresent: true } or { GoesOn: true }) yield break;
        if (Global.Player?.CanObtainDailyBonus(GameTimeManager.UtcNow) is not true) yield break;
        if (Global.Notes!.dailyBonusShownDay == Calendar.Today) yield break;
        Global.ChangeNotes(static notes => notes.dailyBonusShownDay = Calendar.Today);
        yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
