namespace Fernwick;

/// What the player holds: things bought with money, and things that the game gave.
public sealed partial class PlayerView
{
    // ---- as stored: what has come back with time since the last protocol is missing

    public int GetCoin() => Record.GetCoin();
    public int GetLife() => Record.GetLife();
    public int GetTicket() => Record.GetTicket();
    public int GetEnergy() => Record.GetEnergy();

    // ---- whether there is enough now

    public bool NotEnoughCurrency(CurrencyType type, int amount) => type switch
    {
        CurrencyType.Coin => Record.NotEnoughCoin(amount),
        CurrencyType.Star => Star < amount,
        CurrencyType.Life => CurrentBalances.GetTimeAppliedHeart(this) < amount,
        _ => false,
    };

    public bool NotEnoughLife(long utcTicks) =>
        !IsActivatedTimeBasedItem(TimeBasedItemType.Heart, utcTicks) && CurrentBalances.GetTimeAppliedHeart(this) < 1;
    public bool NotEnoughTicket(long utcTicks) =>
        !IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, utcTicks) && CurrentBalances.GetTimeAppliedTicket(this) < 1;
    public bool NotEnoughEnergy(long _) => CurrentBalances.GetTimeAppliedEnergy(this) < 1;

    // ---- things that are in force for a time

    public bool IsAbusingState() => Record.IsAbusingState();
    public bool IsActivatedTimeBasedItem(TimeBasedItemType type, long utcTicks) => Record.IsActivatedTimeBasedItem(type, utcTicks);
    public long GetTickOfTimeBasedItem(TimeBasedItemType type) => Record.GetTickOfTimeBasedItem(type);

    // ---- boosters

    public int GetBoosterCount(int ID) => Record.GetBoosterCount(ID);
    public int GetFreeBoosterCount(int ID) => Record.GetFreeBoosterCount(ID);
    public int GetPrePlayBoosterCount(PrePlayBoosterType type) => Record.GetPrePlayBoosterCount(type);
    public int GetFreePrePlayBoosterCount(PrePlayBoosterType type) => Record.GetFreePrePlayBoosterCount(type);
}
