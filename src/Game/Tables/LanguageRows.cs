namespace Fernwick;

// Languages, countries, notifications, and what serves those who make and test the game.

/// A language that the game has.
public sealed class LocalizationData : AData
{
    public LanguageID languageID;
    public string iosLangCode = "";
    public string deepLCode = "";
    public bool release;

    public override DataID GetID() => languageID;
}

/// A word that is always translated in the same way.
public sealed class DeepLGlossaryData : AData
{
    public string EN = "";
    public string DE = "";
    public string JA = "";
    public string FR = "";
    public string ES = "";
    public string IT = "";

    public override DataID GetID() => EN;
}

public sealed class CountrySettingData : AData
{
    public string country = "";
    public PrivacyRegulationType privacyRegulationType;
    public int childAge;
    public bool useCountryRanking;
    public string localLanguageCountryName = "";

    public override DataID GetID() => country;
}
