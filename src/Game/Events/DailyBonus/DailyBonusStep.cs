namespace Fernwick;

/// After a level the bonus opens by itself, once a day; who comes to the fair is greeted by its sign instead.
public sealed class DailyBonusStep : ALobbyStep
{
    public override int Patience => 2;

    public override IEnumerator<Wait> Process()
    {
        if (Global.Player is not { } player || player.IsAbusingState() || !player.CanObtainDailyBonus(GameTimeManager.UtcNow)) yield break;
        World.Root.Find<UIDailyBonusIcon>()?.IsGreeting = !IsReturn;
        if (!IsReturn || IsCrowded) yield break;
        var today = Calendar.LocalDayOf(GameTimeManager.UtcNow);
        if (Global.Notes!.dailyBonusShownDay == today) yield break;
        Global.ChangeNotes(notes => notes.dailyBonusShownDay = today);
        yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
