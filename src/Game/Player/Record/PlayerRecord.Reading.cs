namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// Returns the record as the rules expect it, whatever the file says: no entry of a list is missing, no level is below 1, and no balance below 0.
    internal static PlayerRecord Tidy(PlayerRecord read)
    {
        var record = Json.JsonToObject<PlayerRecord>(Json.ObjectToJson(read))!;
        (record.level, record.forestLeagueScore) = (Math.Max(record.level, 1), Math.Max(record.forestLeagueScore, 0));
        (record.star, record.remainObtainedCoin, record.remainObtainedEnergy) =
            (Math.Max(record.star, 0), Math.Max(record.remainObtainedCoin, 0), Math.Max(record.remainObtainedEnergy, 0));
        foreach (var assets in (ReadOnlySpan<UserAssetData>)[record.purchasedUserAssetData, record.rewardedUserAssetData])
        {
            (assets.coin, assets.life, assets.star) = (Math.Max(assets.coin, 0), Math.Max(assets.life, 0), Math.Max(assets.star, 0));
            (assets.ticket, assets.energy) = (Math.Max(assets.ticket, 0), Math.Max(assets.energy, 0));
            TidyCounts(assets.boosterDataList);
            TidyCounts(assets.prePlayBoosterDataList);
        }
        TidyCounts(record.freeBoosterDataList);
        TidyCounts(record.freePrePlayBoosterDataList);
        TidyCounts(record.videoRewardedPrePlayBoosterDataList);
        return record;

        static void TidyCounts<T>(List<T> boosters) where T : class, IStock
        {
            foreach (var booster in boosters) booster.Count = Math.Max(booster.Count, 0);
        }
    }
}
