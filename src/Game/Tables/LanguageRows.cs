namespace Fernwick;

/// A language that the game speaks.
public sealed class LocalizationData : AData
{
    public LanguageID languageID;

    /// Code that operating systems use, such as "de".
    public string iosLangCode = "";

    /// The language's column in the glossary, and its code in services that translate.
    public string deepLCode = "";

    /// True if players can choose the language.
    public bool release;

    public override DataID GetID() => languageID;
}

/// A word of the game that is always translated in the same way. Only translators and their tools read this table.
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
