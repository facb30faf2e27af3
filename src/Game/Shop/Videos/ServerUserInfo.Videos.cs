namespace Fernwick;

public sealed partial class ServerUserInfo
{
    public bool IsTier0User() => GetCountryTier() is { canShowInterstitialAds: false };

    static CountryTierData? GetCountryTier() => DataManager.I.GetCountryTierData(Global.UserInfo?.countryCode ?? "");
}
