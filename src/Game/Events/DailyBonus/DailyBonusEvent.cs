namespace Fernwick;

/// The daily bonus. Levels don't change it, so this class only describes the bonus for logs and reminders.
public sealed class DailyBonusEvent : AFairEvent, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => DailyBonusLogs.DescribeDailyBonus(player, log);

    public ContentsOpenType Contents => ContentsOpenType.DailyBonus;
    public bool HasOffer(PlayerView player, DateTime time) => player.CanObtainDailyBonus(time);
}
