namespace Fernwick;

/// After the first level of a day the bonus opens by itself, whatever else there is and however fast the player goes on.
public sealed class DailyBonusStep : ALobbyStep
{
    public override int Patience => 0;
    public override bool HasPrize => true;

    public override IEnumerator<Wait> Process()
    {
        if (!IsReturn || IsCrowded || Global.Player?.CanObtainDailyBonus(GameTimeManager.UtcNow) is not true) yield break;
        var today = Calendar.LocalDayOf(GameTimeManager.UtcNow);
        if (Global.Notes!.dailyBonusShownDay == today) yield break;
        Global.ChangeNotes(notes => notes.dailyBonusShownDay = today);
        yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
