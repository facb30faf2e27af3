namespace Fernwick;

/// Lives and tickets that had no room wait in the inbox. What has no room there either becomes time without limit.
public sealed partial class PlayerRecord
{
    /// Named by the time at which it came.
    public class SurplusLifeData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTimeTicks;
    }

    public class SurplusTicketData
    {
        [Field(0)] public string? source;
        [Field(1)] public long addedTimeTicks;
    }

    /// Without an inbox all of it becomes time.
    public void AddSurplusHeart(DateTime now, int count)
    {
        for (; count > 0 && surplusLifeDataList?.Count < RefillRules.GetSurplusHeartMax(); count--)
            AddSurplusHeartData(RefillRules.GetSurplusHeartSourceReward(), now.Ticks);
        if (count > 0) AddTimeBasedItem(now, TimeBasedItemType.Heart, count * 60L * RefillRules.GetSurplusHeartEquivalentTimeMinute());
    }

    public void AddSurplusTicket(DateTime now, int count)
    {
        for (; count > 0 && surplusTicketDataList?.Count < RefillRules.GetSurplusTicketMax(); count--)
            AddSurplusTicketData(RefillRules.GetSurplusTicketSourceReward(), now.Ticks);
        if (count > 0) AddTimeBasedItem(now, TimeBasedItemType.Ticket, count * 60L * RefillRules.GetSurplusTicketEquivalentTimeMinute());
    }

    public void AddSurplusHeartData(string? source, long ticks) =>
        (surplusLifeDataList ??= []).Add(new() { source = source, addedTimeTicks = ticks });
    public void AddSurplusTicketData(string? source, long ticks) =>
        (surplusTicketDataList ??= []).Add(new() { source = source, addedTimeTicks = ticks });

    public bool RemoveSurplusHeartData(long ticks) => surplusLifeDataList?.Remove(life => life.addedTimeTicks == ticks) ?? false;
    public bool RemoveSurplusTicketData(long ticks) => surplusTicketDataList?.Remove(ticket => ticket.addedTimeTicks == ticks) ?? false;
}
