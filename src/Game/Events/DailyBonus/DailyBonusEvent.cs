namespace Fernwick;

/// The daily bonus comes whatever was played.
public sealed class DailyBonusEvent : AFairEvent, IToldInLogs
{
    public void Describe(PlayerView player, PlayData log) => DailyBonusLogs.DescribeDailyBonus(player, log);
}
