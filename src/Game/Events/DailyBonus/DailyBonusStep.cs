namespace Fernwick;

/// After a level, since then the player is about to play on: a bonus may bring lives for a time. Who closes it finds it on its sign.
/// Who comes to the fair is greeted from there, and may take it at once.
public sealed class DailyBonusStep : ALobbyStep
{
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
