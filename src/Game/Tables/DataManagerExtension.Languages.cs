namespace Fernwick;

using Key = DataManager.Key;

public static partial class DataManagerExtension
{
    public static CountrySettingData? GetCountrySettingData(this DataManager dataManager, string countryCode) =>
        countryCode == "" ? null : dataManager.GetData<CountrySettingData>(Key.CountrySettingData, countryCode.ToUpperInvariant()) ?? dataManager.GetData<CountrySettingData>(Key.CountrySettingData, countryCode.ToLowerInvariant());

    // ---- languages

    public static LocalizationData? GetLocalizationData(this DataManager dataManager, LanguageID language) => dataManager.GetData<LocalizationData>(Key.LocalizationData, language);

    /// The table's own array: read it, never change it.
    public static LocalizationData[] GetAllLocalizationData(this DataManager dataManager) => dataManager.GetDatas<LocalizationData>(Key.LocalizationData);

    public static DeepLGlossaryData? GetDeepLGlossaryData(this DataManager dataManager, string english) => dataManager.GetData<DeepLGlossaryData>(Key.DeepLGlossaryData, english);
}
