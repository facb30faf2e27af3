namespace Fernwick;

public sealed partial class Protocol_Cheat
{
    /// <summary>Sets a balance to `wanted`. Lowers its part that was bought (`bought`) only if that part is larger than `wanted`.</summary>
    static bool Set(int? wanted, int owned, Action<int> add, int bought, Action<int> setBought)
    {
        if (wanted is not { } count) return false;
        count = Math.Max(count, 0);
        add(count - owned);
        if (bought > count) setBought(count);
        return true;
    }

    static bool SetCoin(CheatLine line, PlayerRecord record, DateTime now)
    {
        var bought = record.purchasedUserAssetData;
        return Set(line.GetNumber(1), record.GetCoin(), record.AddCoin_Rewarded, bought.coin, count => bought.coin = count);
    }

    static bool SetStar(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } count) return false;
        record.star = count;
        return true;
    }

    // ---- lives, tickets and energy: if the balance was full, the wait for the next one begins now

    static bool SetLife(CheatLine line, PlayerRecord record, DateTime now)
    {
        var (wanted, bought) = (line.GetNumber(1), record.purchasedUserAssetData);
        if (wanted is not null) LevelFare.Life.BeginToWait(record, now);
        return Set(wanted, record.GetLife(), added => LevelFare.Life.Add(record, added), bought.life, count => bought.life = count);
    }

    static bool SetTicket(CheatLine line, PlayerRecord record, DateTime now)
    {
        var (wanted, bought) = (line.GetNumber(1), record.purchasedUserAssetData);
        if (wanted is not null) LevelFare.Ticket.BeginToWait(record, now);
        return Set(wanted, record.GetTicket(), added => LevelFare.Ticket.Add(record, added), bought.ticket, count => bought.ticket = count);
    }

    static bool SetEnergy(CheatLine line, PlayerRecord record, DateTime now)
    {
        var (wanted, bought) = (line.GetNumber(1), record.purchasedUserAssetData);
        if (wanted is not null) Refillable.Energy.BeginToWait(record, now);
        return Set(wanted, record.GetEnergy(), record.AddEnergy_Rewarded, bought.energy, count => bought.energy = count);
    }

    /// <summary>Sets the number of lives in the inbox. The oldest are removed first.</summary>
    static bool SetSurplusHeart(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } wanted) return false;
        var (lives, count) = (record.surplusLifeDataList ??= [], Math.Clamp(wanted, 0, LevelFare.Life.InboxMax));
        if (lives.Count > count) lives.RemoveRange(0, lives.Count - count);
        while (lives.Count < count) LevelFare.Life.PutIntoInbox(record);
        return true;
    }

    // ---- boosters

    static bool SetBooster(CheatLine line, PlayerRecord record, DateTime now) => line.GetNumber(1) is { } id and not 0
        && Set(line.GetNumber(2), record.GetBoosterCount(id), count => record.rewardedUserAssetData.AddBoosterCount(id, count),
            record.purchasedUserAssetData.GetBoosterCount(id), count => record.purchasedUserAssetData.SetBoosterData(id, count));

    static bool SetPrePlayBooster(CheatLine line, PlayerRecord record, DateTime now) =>
        line.GetEntry<PrePlayBoosterType>(1, false) is { } type and not PrePlayBoosterType.None
        && Set(line.GetNumber(2), record.GetPrePlayBoosterCount(type), count => record.rewardedUserAssetData.AddPrePlayBoosterCount(type, count),
            record.purchasedUserAssetData.GetPrePlayBoosterCount(type), count => record.purchasedUserAssetData.SetPrePlayBoosterData(type, count));

    // ---- items with a time limit

    static bool SetTimeBasedItem(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetEntry<TimeBasedItemType>(1) is not { } type || line.GetNumber(2) is null) return false;
        record.RemoveTimeBaseItem(type);
        return AddTimeBasedItem(line, record, now);
    }

    static bool AddTimeBasedItem(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetEntry<TimeBasedItemType>(1) is not { } type || line.GetNumber(2) is not { } seconds) return false;
        record.AddTimeBasedItem(now, type, seconds);
        return true;
    }

    static bool ClearAllTimeBasedItem(CheatLine line, PlayerRecord record, DateTime now)
    {
        record.ResetAllTimeBaseItem();
        return true;
    }

    // ---- rewards

    /// <summary>Returns the reward that the line names, or the test reward if it names none. Returns null for a wrong line.</summary>
    public static GameRewardData? FindReward(CheatLine line) =>
        line.Count > 2 ? null : (line.Count == 1 ? TestRewardID : line.GetNumber(1)) is { } id ? DataManager.I.GetRewardData(id) : null;

    static bool ReceiveReward(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (FindReward(line) is not { } reward) return false;
        record.ApplyRewardData(reward, false);
        return true;
    }

    static bool AddCustomRewardID(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } id || DataManager.I.GetCustomRewardData(id) is null || record.customRewardData is not { } presents)
            return false;
        presents.unclaimedCustomRewardIDList.Add(id);
        return true;
    }

    static bool ShowGetCSReward(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } coins || coins < 1) return false;
        record.csRewardData.Add(new() { coin = coins });
        return true;
    }

    static bool UnlockSkill(CheatLine line, PlayerRecord record, DateTime now) => line.GetNumber(1) is { } id && record.UnlockSkill(id);
}
