namespace Fernwick;

/// Boosters by their ID, and those chosen before a level by their type. Spending takes what was bought first.
public sealed partial class PlayerRecord
{
    public int GetBoosterCount(int ID) => Stocks.Sum(GetBoosterCount_Purchased(ID), GetBoosterCount_Rewarded(ID));
    public int GetBoosterCount_Purchased(int ID) => purchasedUserAssetData.GetBoosterCount(ID);
    public int GetBoosterCount_Rewarded(int ID) => rewardedUserAssetData.GetBoosterCount(ID);
    public void SetBoosterData_Purchased(int ID, int count) => purchasedUserAssetData.SetBoosterData(ID, count);
    public void SetBoosterData_Rewarded(int ID, int count) => rewardedUserAssetData.SetBoosterData(ID, count);
    public void AddBoosterCount_Rewarded(int ID, int count) => rewardedUserAssetData.AddBoosterCount(ID, count);

    public void ConsumeBoosterCount(int ID, int count)
    {
        var missing = rewardedUserAssetData.ConsumeBooster(ID, purchasedUserAssetData.ConsumeBooster(ID, count));
        if (missing > 0) Log.Error("Record", $"Invalid consume booster. ID : {ID}, Count : {count}, RemainConsumeCount : {missing}");
    }

    public int GetPrePlayBoosterCount(PrePlayBoosterType type) =>
        Stocks.Sum(GetPrePlayBoosterCount_Purchased(type), GetPrePlayBoosterCount_Rewarded(type));
    public int GetPrePlayBoosterCount_Purchased(PrePlayBoosterType type) => purchasedUserAssetData.GetPrePlayBoosterCount(type);
    public int GetPrePlayBoosterCount_Rewarded(PrePlayBoosterType type) => rewardedUserAssetData.GetPrePlayBoosterCount(type);
    public void SetPrePlayBoosterData_Purchased(PrePlayBoosterType type, int count) => purchasedUserAssetData.SetPrePlayBoosterData(type, count);
    public void SetPrePlayBoosterData_Rewarded(PrePlayBoosterType type, int count) => rewardedUserAssetData.SetPrePlayBoosterData(type, count);
    public void AddPrePlayBoosterCount_Rewarded(PrePlayBoosterType type, int count) => rewardedUserAssetData.AddPrePlayBoosterCount(type, count);

    public void ConsumePrePlayBoosterCount(PrePlayBoosterType type, int count)
    {
        var missing = rewardedUserAssetData.ConsumePrePlayBooster(type, purchasedUserAssetData.ConsumePrePlayBooster(type, count));
        if (missing > 0)
            Log.Error("Record", $"Invalid consume PrePlayBooster. PrePlayBoosterType : {type}, Count : {count}, RemainConsumeCount : {missing}");
    }

    // ---- free ones, used before all others

    public int GetFreeBoosterCount(int ID) => FreeBoosters.CountOf(ID);
    public void SetFreeBoosterData(int ID, int count) => FreeBoosters.SetCount(ID, count);
    public void AddFreeBoosterData(int ID, int count) => FreeBoosters.AddCount(ID, count);
    public bool ConsumeFreeBoosterData(int ID) => FreeBoosters.ConsumeOne(ID);
    public int GetFreePrePlayBoosterCount(PrePlayBoosterType type) => FreePrePlayBoosters.CountOf(type);
    public void SetFreePrePlayBoosterData(PrePlayBoosterType type, int count) => FreePrePlayBoosters.SetCount(type, count);
    public void AddFreePrePlayBoosterData(PrePlayBoosterType type, int count) => FreePrePlayBoosters.AddCount(type, count);
    public bool ConsumeFreePrePlayBoosterData(PrePlayBoosterType type) => FreePrePlayBoosters.ConsumeOne(type);

    // ---- those for a video, which last for one level

    public int GetVideoRewardedPrePlayBoosterCount(PrePlayBoosterType type) => VideoBoosters.CountOf(type);
    public void SetVideoRewardedPrePlayBoosterData(PrePlayBoosterType type, int count) => VideoBoosters.SetCount(type, count);
    public void AddVideoRewardedPrePlayBoosterData(PrePlayBoosterType type, int count) => VideoBoosters.AddCount(type, count);
    public bool ConsumeVideoRewardedPrePlayBoosterData(PrePlayBoosterType type) => VideoBoosters.ConsumeOne(type);
    public void ResetVideoRewardedPrePlayBoosterData() => VideoBoosters.Clear();

    List<BoosterData> FreeBoosters => freeBoosterDataList ??= [];
    List<PrePlayBoosterData> FreePrePlayBoosters => freePrePlayBoosterDataList ??= [];
    List<PrePlayBoosterData> VideoBoosters => videoRewardedPrePlayBoosterDataList ??= [];
}
