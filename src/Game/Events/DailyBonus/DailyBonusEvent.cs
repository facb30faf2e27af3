namespace Fernwick;

/// The daily bonus. It doesn't depend on levels, so this only describes it for logs and reminders.
public sealed class DailyBonusEvent : AFairEvent, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => DailyBonusLogs.DescribeDailyBonus(player, log);

    public ContentsOpenType Contents => ContentsOpenType.DailyBonus;
    public bool HasOffer(PlayerView player, DateTime time) => player.CanObtainDailyBonus(time);
}
