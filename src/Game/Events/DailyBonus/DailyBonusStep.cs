namespace Fernwick;

/// The first time that the player comes home on a day, from a level or the island, the bonus opens by itself, whatever else there is. So it does for
/// who is here when the day begins. Who is off to the next level gets that first, and after some levels the bonus in passing.
public sealed class DailyBonusStep : ALobbyStep
{
    public override bool HasPrize => true;
    public override bool IsOpen => Global.Player?.CanObtainDailyBonus(GameTimeManager.UtcNow) is true;
    public override int Patience => LongWaitForPrize;

    public override IEnumerator<Wait> Process()
    {
        if (Arrival.IsBeforePresent || !IsOpen) yield break;
        if (Arrival.GoesOn)
        {
            if (Waits <= Patience) yield break;
            if (Global.Player!.LastObtainedDailyBonusID > 0)
            {
                HandOver(static () => UIDailyBonus.Claim(static () => { }), Picture.Get("icons/daily_bonus"));
                yield break;
            }
            // The very first one opens all the same, unless something else has: its calendar is a promise.
            if (Arrival.HasOpened) yield break;
        }
        if (Global.Notes!.dailyBonusShownDay == Calendar.Today) yield break;
        Global.ChangeNotes(static notes => notes.dailyBonusShownDay = Calendar.Today);
        yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
