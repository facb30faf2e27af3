namespace Fernwick;

/// <summary>Boosters by their ID, and power-ups to take along by their type. Bought ones are used before those that the game gave.</summary>
public sealed partial class PlayerRecord
{
    public int GetBoosterCount(int ID) => Stocks.Sum(purchasedUserAssetData.GetBoosterCount(ID), rewardedUserAssetData.GetBoosterCount(ID));

    public void ConsumeBoosterCount(int ID, int count)
    {
        var missing = rewardedUserAssetData.ConsumeBooster(ID, purchasedUserAssetData.ConsumeBooster(ID, count));
        if (missing > 0) Log.Error("Record", $"Invalid consume booster. ID : {ID}, Count : {count}, RemainConsumeCount : {missing}");
    }

    public int GetPrePlayBoosterCount(PrePlayBoosterType type) =>
        Stocks.Sum(purchasedUserAssetData.GetPrePlayBoosterCount(type), rewardedUserAssetData.GetPrePlayBoosterCount(type));

    public void ConsumePrePlayBoosterCount(PrePlayBoosterType type, int count)
    {
        var missing = rewardedUserAssetData.ConsumePrePlayBooster(type, purchasedUserAssetData.ConsumePrePlayBooster(type, count));
        if (missing > 0)
            Log.Error("Record", $"Invalid consume PrePlayBooster. PrePlayBoosterType : {type}, Count : {count}, RemainConsumeCount : {missing}");
    }

    // ---- free boosters and power-ups, used before all others

    public int GetFreeBoosterCount(int ID) => FreeBoosters.CountOf(ID);
    public bool ConsumeFreeBoosterData(int ID) => FreeBoosters.ConsumeOne(ID);
    public int GetFreePrePlayBoosterCount(PrePlayBoosterType type) => FreePrePlayBoosters.CountOf(type);
    public bool ConsumeFreePrePlayBoosterData(PrePlayBoosterType type) => FreePrePlayBoosters.ConsumeOne(type);

    // ---- power-ups for watching a video, which last for one level

    public int GetVideoRewardedPrePlayBoosterCount(PrePlayBoosterType type) => VideoBoosters.CountOf(type);
    public bool ConsumeVideoRewardedPrePlayBoosterData(PrePlayBoosterType type) => VideoBoosters.ConsumeOne(type);

    List<BoosterData> FreeBoosters => freeBoosterDataList ??= [];
    List<PrePlayBoosterData> FreePrePlayBoosters => freePrePlayBoosterDataList ??= [];
    List<PrePlayBoosterData> VideoBoosters => videoRewardedPrePlayBoosterDataList ??= [];
}
