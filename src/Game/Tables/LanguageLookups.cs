namespace Fernwick;

public static class LanguageLookups
{
    /// <summary>Returns the table's own array: read it, never change it.</summary>
    public static LocalizationData[] GetAllLocalizationData(this DataManager dataManager) =>
        dataManager.GetDatas<LocalizationData>();

    public static LocalizationData? GetLocalizationData(this DataManager dataManager, LanguageID id) =>
        dataManager.GetData<LocalizationData>(id);

    public static DeepLGlossaryData? GetDeepLGlossaryData(this DataManager dataManager, string english) =>
        dataManager.GetData<DeepLGlossaryData>(english);
}
