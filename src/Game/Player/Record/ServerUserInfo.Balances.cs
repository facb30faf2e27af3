namespace Fernwick;

/// What the player holds: things bought with money, and things that the game gave.
public sealed partial class ServerUserInfo
{
    public int GetCoin() => Stocks.Sum(PurchasedUserAssetInfo.coin, RewardedUserAssetInfo.coin);

    // ---- as stored: what has come back with time since the last protocol is missing

    public int GetLife() => Stocks.Sum(PurchasedUserAssetInfo.life, RewardedUserAssetInfo.life);
    public int GetTicket() => Stocks.Sum(PurchasedUserAssetInfo.ticket, RewardedUserAssetInfo.ticket);
    public int GetEnergy() => Stocks.Sum(PurchasedUserAssetInfo.energy, RewardedUserAssetInfo.energy);

    public int GetCurrencyValue(CurrencyType type)
    {
        switch (type)
        {
            case CurrencyType.Coin: return GetCoin();
            case CurrencyType.Star: return Star;
            case CurrencyType.Life: return GetLife();
            case CurrencyType.Ticket: return GetTicket();
            case CurrencyType.Energy: return GetEnergy();
        }
        Log.Error("Record", $"Not defined CurrencyType : {type}");
        return 0;
    }

    // ---- whether there is enough now

    public bool NotEnoughCurrency(CurrencyType type, int amount) => type switch
    {
        CurrencyType.Coin => Stocks.Sum(GetCoin(), RemainObtainedCoin) < amount,
        CurrencyType.Star => Star < amount,
        CurrencyType.Life => MainAssetCommon.GetTimeAppliedHeart(this) < amount,
        _ => false,
    };

    public bool NotEnoughLife(long utcTicks) => !IsActivatedTimeBasedItem(TimeBasedItemType.Heart, utcTicks) && MainAssetCommon.GetTimeAppliedHeart(this) < 1;
    public bool NotEnoughTicket(long utcTicks) => !IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, utcTicks) && MainAssetCommon.GetTimeAppliedTicket(this) < 1;
    public bool NotEnoughEnergy(long _) => MainAssetCommon.GetTimeAppliedEnergy(this) < 1;

    public bool IsHotTimeAppeared() => Star < HotTimeStarGoal;

    // ---- things that are in force for a time

    /// Whether the clock now shows less than the record has seen already.
    public bool IsAbusingState() => ServerUserData.IsSetBack(LastFutureTimeTick);

    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) => IsActivatedTimeBasedItem(GetTimeBasedItemInfo(type), utcTicks);
    public bool IsActivatedTimeBasedItem(TimeBasedItemInfo? item, long utcTicks) => item is not null && utcTicks < item.tick;

    public TimeBasedItemInfo? GetTimeBasedItemInfo(TimeBasedItemType type)
    {
        foreach (var item in TimeBasedItemInfoList) if (item.timeBasedItemType == type) return item;
        return null;
    }
    public long GetTickOfTimeBasedItem(TimeBasedItemType type) => GetTimeBasedItemInfo(type)?.tick ?? 0;

    public void SetTimeBasedItemInfo(TimeBasedItemType type, long tick)
    {
        if (GetTimeBasedItemInfo(type) is { } item) item.tick = tick;
        else TimeBasedItemInfoList.Add(new() { timeBasedItemType = type, tick = tick });
    }

    /// In place of all that were there.
    public void SetTimeBasedItemInfo(TimeBasedItemType[]? types, long[] ticks)
    {
        TimeBasedItemInfoList.Clear();
        for (var i = 0; i < types?.Length; i++) SetTimeBasedItemInfo(types[i], ticks[i]);
    }
}
