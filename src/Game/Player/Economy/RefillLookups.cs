namespace Fernwick;

using Key = DataManager.Key;

/// <summary>Prices of lives and tickets, and rewards as a player gets them.</summary>
public static class RefillLookups
{
    public static HeartRefillData? GetHeartRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<HeartRefillData>(Key.HeartRefillData, row => row.refillCount == refillCount);

    public static TicketRefillData? GetTicketRefillData(this DataManager dataManager, int refillCount) =>
        dataManager.FindData<TicketRefillData>(Key.TicketRefillData, row => row.refillCount == refillCount);

    /// <summary>Returns the reward as this player gets it: letters that the inbox has no room for become time in which levels cost nothing.</summary>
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

    /// <summary>Returns the reward as it will arrive: lives and tickets without room become time, and time that the player has plenty of becomes
    /// energy or coins. `withOlder`: includes lives above a maximum that has become lower,
    /// because the next reward turns them into time, too.</summary>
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
