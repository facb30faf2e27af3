namespace Fernwick;

public sealed partial class PlayerView
{
    public bool IsTier0User() => GetCountryTier() is { canShowInterstitialAds: false };

    static CountryTierData? GetCountryTier() => DataManager.I.GetCountryTierData(Global.Notes?.countryCode ?? "");
}
