namespace Fernwick;

/// <summary>The daily bonus. Levels don't change it.</summary>
public sealed class DailyBonusEvent : AFairEvent, IToldInLogs, IToldInReminders
{
    public void Describe(PlayerView player, PlayData log) => DailyBonusLogs.DescribeDailyBonus(player, log);

    public ContentsOpenType Contents => ContentsOpenType.DailyBonus;
    public bool HasOffer(PlayerView player, DateTime time) => player.CanObtainDailyBonus(time);

    public override void OnClockSetBack(PlayerRecord record, long now)
    {
        if (!record.WasSetBack) record.lastDailyBonusDay = PlayerRecord.CountForToday(record.dailyBonusDays, record.lastDailyBonusDay, now);
    }
}
