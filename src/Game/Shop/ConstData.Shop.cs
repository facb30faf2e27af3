namespace Fernwick;

public sealed partial class ConstData
{
    [Dependency(DataManager.Key.ShopItemData)] public int[] lobbyDealPackageList = [];
    public int lobbyAdRewardCooltime;
    public int lobbyDealPackageIconBadgeCooltime;
    public int lobbyDealPackageShowingIntervalCooltime;
    public int collectionDealShowingIntervalCooltime, collectionDealIconBadgeCooltime;
    public StoreKind store;
    public int pocketMoneyPerWeek, pocketMoneyMax;
    public AdvertiserKind advertiser;
    public float iapLoadingDelay;
    public int[] stepUpPackageShopItemDataIDs = [];
    public int[] stepUpPackageStartTimeInMinutes = [];
    public int[] stepUpPackageLengthInMinutes = [];
    public int stepUpPackageCycle;
    public int stepUpPackageShowingIntervalCooltime;
    public int stepUpPackageIconBadgeCooltime;
    public int stepUpPackageMaxCycleAtSameIndex;
    public int stepUpPackageStyleCount;

    /// <summary>Places of the boosters in an offer of the ladder, from 0: see `PackageContents.InOrder`.</summary>
    public int[] stepUpPackageRewardIconPosOrder = [];
}
