namespace Fernwick;

public sealed class RewardVideoData : ASingleIDData_Int
{
    public RewardVideoType rewardVideoType;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int prob;
}

public sealed class InterstitialData : ASingleIDData_Int
{
    public InterstitialZone zone;
    public bool use;
}

public sealed class CountryTierData : ASingleIDData_Int
{
    public int tier;
    public string[] countries = [];
    public bool canShowInterstitialAds;
    public bool isTierForUnknownUser;
    public bool isFallbackTier;
    public int adsAppearLevel;
    public int adsInitialDelay;
    public int adsInterval;
}
