namespace Fernwick;

public sealed partial class ServerUserInfo
{
    public bool IsTier0User() => GetCountryTier() is { canShowInterstitialAds: false };
    public bool CanShowInterstitialByCountryTierAndLevel() => GetCountryTier() is { canShowInterstitialAds: true } tier && Level >= tier.adsAppearLevel;

    static CountryTierData? GetCountryTier() => DataManager.I.GetCountryTierData(Global.UserInfo?.countryCode ?? "");
}
