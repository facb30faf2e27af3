namespace Fernwick;

/// Lives and tickets that had no room wait in the inbox. What has no room there either becomes time without limit.
public sealed partial class ServerUserData
{
    /// Named by the time at which it came.
    public class SurplusHeartData
    {
        [FireStoreField(0)] public string? source;
        [FireStoreField(1)] public long addedTimeTicks;
    }

    public class SurplusTicketData
    {
        [FireStoreField(0)] public string? source;
        [FireStoreField(1)] public long addedTimeTicks;
    }

    /// Without an inbox all of it becomes time.
    public void AddSurplusHeart(DateTime now, int count)
    {
        for (; count > 0 && surplusHeartDataList?.Count < NetworkLogic.GetSurplusHeartMax(); count--)
            AddSurplusHeartData(NetworkLogic.GetSurplusHeartSourceReward(), now.Ticks);
        if (count > 0) AddTimeBasedItem(now, TimeBasedItemType.Heart, count * 60L * NetworkLogic.GetSurplusHeartEquivalentTimeMinute());
    }

    public void AddSurplusTicket(DateTime now, int count)
    {
        for (; count > 0 && surplusTicketDataList?.Count < NetworkLogic.GetSurplusTicketMax(); count--)
            AddSurplusTicketData(NetworkLogic.GetSurplusTicketSourceReward(), now.Ticks);
        if (count > 0) AddTimeBasedItem(now, TimeBasedItemType.Ticket, count * 60L * NetworkLogic.GetSurplusTicketEquivalentTimeMinute());
    }

    public void AddSurplusHeartData(string? source, long ticks) =>
        (surplusHeartDataList ??= []).Add(new() { source = source, addedTimeTicks = ticks });
    public void AddSurplusTicketData(string? source, long ticks) =>
        (surplusTicketDataList ??= []).Add(new() { source = source, addedTimeTicks = ticks });

    public bool RemoveSurplusHeartData(long ticks) => surplusHeartDataList?.Remove(heart => heart.addedTimeTicks == ticks) ?? false;
    public bool RemoveSurplusTicketData(long ticks) => surplusTicketDataList?.Remove(ticket => ticket.addedTimeTicks == ticks) ?? false;
}
