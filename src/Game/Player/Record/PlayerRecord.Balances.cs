namespace Fernwick;

/// <summary>Coins, lives, tickets, energy and stars. Spending takes what was bought first; no balance ever falls below 0.</summary>
public sealed partial class PlayerRecord
{
    public int GetCoin() => Stocks.Sum(purchasedUserAssetData.coin, rewardedUserAssetData.coin);
    public int GetLife() => LevelFare.Life.Count(this);
    public int GetTicket() => LevelFare.Ticket.Count(this);
    public int GetEnergy() => Stocks.Sum(purchasedUserAssetData.energy, rewardedUserAssetData.energy);

    /// <summary>Returns whether the price is too high. Coins that wait to be credited can be spent, too.</summary>
    public bool NotEnoughCoin(int price) => Stocks.Sum(GetCoin(), remainObtainedCoin) < price;

    // ---- spending

    public void ConsumeCoin(int count)
    {
        CreditRemaining();
        Consume(ref purchasedUserAssetData.coin, ref rewardedUserAssetData.coin, count, "coin");
    }
    public void ConsumeStar(int count) => Consume(ref purchasedUserAssetData.star, ref rewardedUserAssetData.star, count, "star");
    public void ConsumeEnergy(int count) =>
        Consume(ref purchasedUserAssetData.energy, ref rewardedUserAssetData.energy, count, "energy", "energy count");

    /// <summary>Takes things from `purchased` first, then from `rewarded`.
    /// Returns whether `purchased` was enough, or null for an invalid count.</summary>
    internal static bool? Consume(ref int purchased, ref int rewarded, int count, string name, string? countName = null)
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

    /// <summary>Credits the coins and energy of won levels. They wait until a lobby can show them,
    /// at most until the next level or the next purchase.</summary>
    public void CreditRemaining()
    {
        if (remainObtainedCoin > 0) AddCoin_Rewarded(remainObtainedCoin);
        if (remainObtainedEnergy > 0) AddEnergy_Rewarded(remainObtainedEnergy);
        (remainObtainedCoin, remainObtainedEnergy) = (0, 0);
    }

    public void AddCoin_Purchased(int count) => AddCoin(purchasedUserAssetData, count);
    public void AddCoin_Rewarded(int count) => AddCoin(rewardedUserAssetData, count);
    public void AddEnergy_Purchased(int count) => AddEnergy(purchasedUserAssetData, count);
    public void AddEnergy_Rewarded(int count) => AddEnergy(rewardedUserAssetData, count);

    public void AddStar(int count) => star += count;

    static void AddCoin(UserAssetData balance, long count) => balance.coin = Stocks.Sum(balance.coin, count);
    static void AddEnergy(UserAssetData balance, long count) => balance.energy = Stocks.Sum(balance.energy, count);
}
