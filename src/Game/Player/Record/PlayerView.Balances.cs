namespace Fernwick;

/// <summary>The player's balances, boosters and items with a time limit.</summary>
public sealed partial class PlayerView
{
    // ---- balances as stored, without the refills since the last protocol

    public int GetCoin() => Record.GetCoin();
    public int GetLife() => Record.GetLife();
    public int GetTicket() => Record.GetTicket();
    public int GetEnergy() => Record.GetEnergy();

    public int GetCurrencyValue(CurrencyType type)
    {
        switch (type)
        {
            case CurrencyType.Coin: return GetCoin();
            case CurrencyType.Star: return Star;
            case CurrencyType.Life: return GetLife();
            case CurrencyType.Ticket: return GetTicket();
            case CurrencyType.Energy: return GetEnergy();
            default:
                Log.Error("Record", $"Not defined CurrencyType : {type}");
                return 0;
        }
    }

    /// <summary>Returns the reward as it would be paid now. `withOlder`: see `WithRoom`.</summary>
    public GameRewardData ToGet(GameRewardData reward, bool withOlder = false) => Record.WithRoom(Record.AsGiven(reward), withOlder);

    /// <summary>Returns the reward as a protocol has paid it, for the box that shows it.
    /// A sum of several paid rewards is returned as it is.</summary>
    public GameRewardData AsPaid(GameRewardData reward)
    {
        var index = _paid.FindIndex(paid => IsSame(paid.Reward, reward));
        if (index < 0) return reward;
        var (_, given) = _paid[index];
        _paid.RemoveAt(index);
        return given;
    }

    /// <summary>Rewards that are in no table have the ID 0: two of them are only the same if they are one object.</summary>
    static bool IsSame(GameRewardData one, GameRewardData other) => one == other || one.ID != 0 && one.ID == other.ID;

    // ---- prices

    public bool NotEnoughCurrency(CurrencyType type, int amount) => type switch
    {
        CurrencyType.Coin => Record.NotEnoughCoin(amount),
        CurrencyType.Star => Star < amount,
        CurrencyType.Life => LevelFare.Life.CountNow(this) < amount,
        _ => false,
    };

    // ---- the clock, and items with a time limit

    public bool IsAbusingState() => Record.IsAbusingState();
    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) => Record.IsActivatedTimeBasedItem(type, utcTicks);
    public long GetTimeLeft(TimeBasedItemType type) => Record.GetTimeLeft(type);

    /// <summary>Returns whether double time is active, in which levels count more.</summary>
    public bool IsHotTimeAppeared() => IsActivatedTimeBasedItem(TimeBasedItemType.HotTime, GameTimeManager.UtcNow.Ticks);

    // ---- boosters

    public int GetBoosterCount(int ID) => Record.GetBoosterCount(ID);
    public int GetFreeBoosterCount(int ID) => Record.GetFreeBoosterCount(ID);
    public int GetPrePlayBoosterCount(PrePlayBoosterType type) => Record.GetPrePlayBoosterCount(type);
    public int GetFreePrePlayBoosterCount(PrePlayBoosterType type) => Record.GetFreePrePlayBoosterCount(type);

    /// <summary>Returns whether the power-up comes into the next level by itself, without being chosen.</summary>
    public bool IsGiven(PrePlayBoosterType type, long utcTicks) =>
        GetFreePrePlayBoosterCount(type) + Record.GetVideoRewardedPrePlayBoosterCount(type) > 0
        || IsActivatedTimeBasedItem(type.ToTimeBasedType(), utcTicks);
}
