namespace Fernwick;

using Key = DataManager.Key;

/// What lives and tickets cost, and rewards as a player gets them: those for which there is no room become time without limit.
public static class RefillLookups
{
    public static HeartRefillData? GetHeartRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<HeartRefillData>(Key.HeartRefillData, row => row.refillCount == refillCount);

    public static TicketRefillData? GetTicketRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<TicketRefillData>(Key.TicketRefillData, row => row.refillCount == refillCount);

    /// Several of them can be shown as one sum.
    public static GameRewardData? GetRewardDataConverted(this DataManager dataManager, int id, PlayerRecord record)
    {
        if (dataManager.GetRewardData(id) is not { } row) return null;
        var reward = record.AsGiven(row);
        foreach (var fare in LevelFare.All)
        {
            var count = fare.SurplusIn(reward);
            if (fare.Inbox(record) is { } inbox) reward = fare.MakeTime(reward, Math.Min(inbox.Count + count - fare.InboxMax, count));
        }
        return reward;
    }

    /// The reward as screens show it to this player. With it may come what has waited above the maximum since that fell: any reward settles it.
    public static GameRewardData WithRoom(this PlayerRecord record, GameRewardData reward, bool withOlder = false)
    {
        foreach (var fare in LevelFare.All)
        {
            var over = fare.CountWithoutRoom(record, reward);
            reward = fare.MakeTime(reward, withOlder ? over : Math.Min(over, fare.CountIn(reward)));
        }
        return record.WithoutHeapsOfTime(reward);
    }
}
