namespace Fernwick;

public sealed class RewardVideoData : ASingleIDData_Int
{
    public RewardVideoType rewardVideoType;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int prob;
}

public sealed class CountryTierData : ASingleIDData_Int
{
    public int tier;
    public string[] countries = [];
    public bool canShowInterstitialAds;
    public bool isTierForUnknownUser;
    public bool isFallbackTier;
}
