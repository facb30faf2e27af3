namespace Fernwick;

public sealed class CountrySettingData : AData
{
    public string country = "";
    public PrivacyRegulationType privacyRegulationType;
    public int childAge;
    public bool useCountryRanking;
    public string localLanguageCountryName = "";

    public override DataID GetID() => country;
}
