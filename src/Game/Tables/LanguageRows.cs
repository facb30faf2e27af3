namespace Fernwick;

/// A language that the game speaks.
public sealed class LocalizationData : AData
{
    public LanguageID languageID;

    /// What systems call it.
    public string iosLangCode = "";

    /// Its column in the glossary, and its name for services that translate.
    public string deepLCode = "";

    /// Players may choose it.
    public bool release;

    public override DataID GetID() => languageID;
}

/// A word of the game, which is the same wherever it stands. Translators and their tools read it.
public sealed class DeepLGlossaryData : AData
{
    public string EN = "";
    public string KO = "";
    public string DE = "";
    public string JA = "";
    public string FR = "";
    public string PT = "";
    public string ES = "";
    public string IT = "";

    public override DataID GetID() => EN;
}
