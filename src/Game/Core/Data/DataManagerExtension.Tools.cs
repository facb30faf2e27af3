/*
 * Finds rows for country tiers, languages, tutorials, notifications and test commands. Plain
 * lookups go by ID, while the country and tutorial searches have rules of their own for input that
 * matches no row directly. FindTutorialData leans on CountInOtherWay, which translates between
 * release numbers and file numbers through the release level table.
 */
namespace Fernwick;

using Key = DataManager.Key;

/// Countries, languages, tutorials, notifications, and what testers use.
public static partial class DataManagerExtension
{
    public static CountryTierData? GetCountryTierData(this DataManager dataManager, int tier) => dataManager.FindData<CountryTierData>(Key.CountryTierData, row => row.tier == tier);

    /// Countries that no row lists, and players whose country nobody knows, have rows of their own.
    public static CountryTierData? GetCountryTierData(this DataManager dataManager, string countryCode)
    {
        // The order of choices matters: an empty code goes to the row for unknown players, a
        // listed country to its own row, and an unlisted one to the fallback row. If the chosen
        // row is missing, the table's first row serves, so null is left for an empty table.
        var rows = dataManager.GetDatas<CountryTierData>(Key.CountryTierData);
        var found = countryCode == ""
            ? Array.Find(rows, static row => row.isTierForUnknownUser)
            : Array.Find(rows, row => row.countries.Contains(countryCode, StringComparer.OrdinalIgnoreCase)) ?? Array.Find(rows, static row => row.isFallbackTier);
        return found ?? rows.FirstOrDefault();
    }

    /// <summary>
    /// The ID is tried in capitals and then in small letters, so "Us" finds a row stored as "US" or
    /// as "us". The invariant forms keep the device's language from changing the letters.
    /// </summary>
    public static CountrySettingData? GetCountrySettingData(this DataManager dataManager, string countryCode) =>
        countryCode == "" ? null : dataManager.GetData<CountrySettingData>(Key.CountrySettingData, countryCode.ToUpperInvariant()) ?? dataManager.GetData<CountrySettingData>(Key.CountrySettingData, countryCode.ToLowerInvariant());

    // ---- languages

    public static LocalizationData? GetLocalizationData(this DataManager dataManager, LanguageID language) => dataManager.GetData<LocalizationData>(Key.LocalizationData, language);

    /// The table's own array: read it, never change it.
    public static LocalizationData[] GetAllLocalizationData(this DataManager dataManager) => dataManager.GetDatas<LocalizationData>(Key.LocalizationData);
    public static DeepLGlossaryData? GetDeepLGlossaryData(this DataManager dataManager, string english) => dataManager.GetData<DeepLGlossaryData>(Key.DeepLGlossaryData, english);

    // ---- tutorials and notifications

    public static TutorialData? GetTutorialdata(this DataManager dataManager, int id) => dataManager.GetData<TutorialData>(Key.TutorialData, id);

    /// A tutorial and the question may count levels in different ways.
    public static TutorialData? FindTutorialData(this DataManager dataManager, LevelIDType levelIDType, int levelGroup, int level, TutorialConditionType conditionType)
    {
        (int, int)? other = null;
        // The first match in table order wins, so the order of rows decides between tutorials for
        // the same level and condition.
        foreach (var tutorial in dataManager.GetDatas<TutorialData>(Key.TutorialData))
        {
            if (tutorial.conditionType != conditionType) continue;
            // The translation depends on the question and not on the tutorial, so it is made at
            // most once, when the first row that counts differently turns up, and then kept in
            // other. If release level (1, 12) is file level (3, 7), a question for the first also
            // finds a tutorial written for the second.
            var asked = tutorial.levelIDType == levelIDType ? (levelGroup, level) : other ??= dataManager.CountInOtherWay(levelIDType, levelGroup, level);
            if (asked == (tutorial.levelGroupID, tutorial.level)) return tutorial;
        }
        return null;
    }

    static (int, int) CountInOtherWay(this DataManager dataManager, LevelIDType levelIDType, int levelGroup, int level)
    {
        // A file level that was not released becomes (-1, -1), a pair meant to match no real
        // level.
        if (levelIDType == LevelIDType.File) return dataManager.FindReleaseLevelDataByFileLevel(levelGroup, level) is { } released ? (released.releaseGroup, released.releaseLevel) : (-1, -1);
        // Without a release row the numbers pass through unchanged, as if both ways of counting
        // agreed.
        return dataManager.GetReleaseLevelData(levelGroup, level) is { } row ? (row.fileGroup, row.fileLevel) : (levelGroup, level);
    }

    /// <summary>
    /// Gives one row or null, although the name speaks of a list.
    /// </summary>
    public static NotificationScheduleData? GetNotiScheduleDataList(this DataManager dataManager, int id) => dataManager.GetData<NotificationScheduleData>(Key.NotificationScheduleData, id);
    public static List<NotificationScheduleData> GetAllNotiScheduleDataList(this DataManager dataManager) => dataManager.GetDataList<NotificationScheduleData>(Key.NotificationScheduleData);

    // ---- tests

    public static CheatData? GetCheatData(this DataManager dataManager, string command) => dataManager.GetData<CheatData>(Key.CheatData, command);

    /// The table's own array: read it, never change it.
    public static ABTestData[] GetABTestData(this DataManager dataManager) => dataManager.GetDatas<ABTestData>(Key.ABTestData);
}
