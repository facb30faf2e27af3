namespace Fernwick;

public static class CountryTierLookups
{
    /// <summary>Returns the row of this country. Countries that no row lists, and players without a known country, have rows of their own.</summary>
    public static CountryTierData? GetCountryTierData(this DataManager dataManager, string countryCode)
    {
        var rows = dataManager.GetDatas<CountryTierData>();
        var found = countryCode == ""
            ? Array.Find(rows, static row => row.isTierForUnknownUser)
            : Array.Find(rows, row => row.countries.Contains(countryCode, StringComparer.OrdinalIgnoreCase))
            ?? Array.Find(rows, static row => row.isFallbackTier);
        return found ?? rows.FirstOrDefault();
    }
}
