namespace Fernwick;

/// After a level, since then the player is about to play on: a bonus may bring lives for a time.
public sealed class DailyBonusStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (IsReturn && Global.Player is { } player && !player.IsAbusingState() && player.CanObtainDailyBonus(GameTimeManager.UtcNow))
            yield return Wait.For(Show(PopupID.DailyBonus));
    }
}
