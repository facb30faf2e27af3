namespace Fernwick;

public static class CountryLookups
{
    public static CountrySettingData? GetCountrySettingData(this DataManager dataManager, string countryCode) =>
        countryCode == ""
            ? null : dataManager.GetData<CountrySettingData>(countryCode.ToUpperInvariant())
            ?? dataManager.GetData<CountrySettingData>(countryCode.ToLowerInvariant());
}
