namespace Fernwick;

/// <summary>A language that the game speaks.</summary>
public sealed class LocalizationData : AData
{
    public LanguageID languageID;

    /// <summary>Code that operating systems use, such as "de".</summary>
    public string iosLangCode = "";

    /// <summary>The language's column in the glossary, and its code in services that translate.</summary>
    public string deepLCode = "";

    /// <summary>True if players can choose the language.</summary>
    public bool release;

    public override DataID GetID() => languageID;
}

/// <summary>A word of the game that is always translated in the same way. Only translators and their tools read this table.</summary>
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
