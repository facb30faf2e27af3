namespace Fernwick;

/// Coins, lives, tickets, energy and stars. Spending takes what was bought first; no balance ever falls below 0.
public sealed partial class PlayerRecord
{
    public int GetCoin() => Stocks.Sum(purchasedUserAssetData.coin, rewardedUserAssetData.coin);
    public int GetLife() => Stocks.Sum(purchasedUserAssetData.life, rewardedUserAssetData.life);
    public int GetTicket() => Stocks.Sum(purchasedUserAssetData.ticket, rewardedUserAssetData.ticket);
    public int GetEnergy() => Stocks.Sum(purchasedUserAssetData.energy, rewardedUserAssetData.energy);

    /// Coins that wait to be credited can be spent.
    public bool NotEnoughCoin(int price) => Stocks.Sum(GetCoin(), remainObtainedCoin) < price;
    public bool NotEnoughLife(long utcTicks) => !IsActivatedTimeBasedItem(TimeBasedItemType.Heart, utcTicks) && GetLife() < 1;
    public bool NotEnoughTicket(long utcTicks) => !IsActivatedTimeBasedItem(TimeBasedItemType.Ticket, utcTicks) && GetTicket() < 1;
    public bool NotEnoughEnergy(long _) => GetEnergy() < 1;

    // ---- spending

    public void ConsumeCoin(int count)
    {
        CreditRemaining();
        Consume(ref purchasedUserAssetData.coin, ref rewardedUserAssetData.coin, count, "coin");
    }
    public void ConsumeEnergy(int count) =>
        Consume(ref purchasedUserAssetData.energy, ref rewardedUserAssetData.energy, count, "energy", "energy count");

    public void ConsumeLife(int count) =>
        lastConsumeLifeIsPurchased = Consume(ref purchasedUserAssetData.life, ref rewardedUserAssetData.life, count, "life")
            ?? lastConsumeLifeIsPurchased;

    public void ConsumeTicket(int count) =>
        lastConsumeTicketIsPurchased = Consume(ref purchasedUserAssetData.ticket, ref rewardedUserAssetData.ticket, count, "ticket")
            ?? lastConsumeTicketIsPurchased;

    /// Answers whether all of it had been bought; nothing for a count that can't be spent.
    static bool? Consume(ref int purchased, ref int rewarded, int count, string name, string? countName = null)
    {
        if (count < 1)
        {
            Log.Error("Record", $"Invalid consume {countName ?? name} : {count}");
            return null;
        }
        var rest = Stocks.Consume(ref purchased, count);
        if (rest == 0) return true;
        var missing = Stocks.Consume(ref rewarded, rest);
        if (missing > 0) Log.Error("Record", $"Invalid consume {name}. Consume : {count}, RemainConsumeCount : {missing}");
        return false;
    }

    // ---- gaining

    /// What won levels have brought waits until a lobby shows it, but never longer than until the next level or the next price.
    public void CreditRemaining()
    {
        if (remainObtainedCoin > 0) AddCoin_Rewarded(remainObtainedCoin);
        if (remainObtainedEnergy > 0) AddEnergy_Rewarded(remainObtainedEnergy);
        (remainObtainedCoin, remainObtainedEnergy) = (0, 0);
    }

    public void AddCoin_Purchased(int count) => AddCoin(purchasedUserAssetData, count);
    public void AddCoin_Rewarded(int count) => AddCoin(rewardedUserAssetData, count);
    public void AddEnergy_Rewarded(int count) => AddEnergy(rewardedUserAssetData, count);
    public void AddLife_Purchased(int count) => AddLife(purchasedUserAssetData, count, GameTimeManager.UtcNow);
    public void AddLife_Rewarded(int count) => AddLife(rewardedUserAssetData, count, GameTimeManager.UtcNow);
    public void AddTicket_Purchased(int count) => AddTicket(purchasedUserAssetData, count, GameTimeManager.UtcNow);
    public void AddTicket_Rewarded(int count) => AddTicket(rewardedUserAssetData, count, GameTimeManager.UtcNow);

    static void AddCoin(UserAssetData balance, long count) => balance.coin = Stocks.Sum(balance.coin, count);
    static void AddEnergy(UserAssetData balance, long count) => balance.energy = Stocks.Sum(balance.energy, count);
    void AddLife(UserAssetData balance, long count, DateTime now) =>
        AddSurplusHeart(now, AddUpTo(RefillRules.GetHeartMax(this), ref balance.life, count));
    void AddTicket(UserAssetData balance, long count, DateTime now) =>
        AddSurplusTicket(now, AddUpTo(RefillRules.GetTicketMax(this), ref balance.ticket, count));

    /// Answers what had no room. That may be part of an older balance too.
    static int AddUpTo(int max, ref int amount, long count)
    {
        var sum = Stocks.Sum(amount, count);
        amount = Math.Min(sum, max);
        return sum - amount;
    }
}
