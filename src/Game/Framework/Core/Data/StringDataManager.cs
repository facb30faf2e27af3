namespace Fernwick;

/// Every text that the player reads, by its ID, in one language. What the language lacks is there in English.
public sealed partial class StringDataManager
{
    public const LanguageID DEFAULT_LANGUAGE_ID = LanguageID.English;

    /// Stands in a table where there is no text.
    public const string StringDataIDNoneValue = "none";

    sealed record Texts(Dictionary<string, string> ByID, Dictionary<string, Dictionary<string, string>> Categories);

    /// Read once for all worlds.
    static readonly Lazy<Texts>[] languages = [.. Enum.GetValues<LanguageID>().Select(language => new Lazy<Texts>(() => Read(language)))];

    Texts texts = new([], []);

    public static StringDataManager I { get => World.Current.Find<StringDataManager>()!; set => World.Current.Set(value); }

    public LanguageID LanguageID { get; private set; }

    /// Once set, the game stays with this language whatever the device says.
    public LanguageID ForceLanguageID { get; set; }

    public static StringDataManager Init(LanguageID languageID)
    {
        I = new(languageID);
        Log.Info("System", "StringDataManager initialized");
        return I;
    }

    public StringDataManager(LanguageID languageID) => Load(languageID);

    public void Load(LanguageID languageID)
    {
        LanguageID = languageID;
        texts = languages[(int)languageID].Value;
    }

    public bool ContainsID(string strID) => texts.ByID.ContainsKey(strID);

    public Dictionary<string, string>? GetDictionary(string category) => texts.Categories.GetValueOrDefault(category);

    /// A missing or empty text shows on the screen as a magenta mark that names the ID.
    public string GetString(string strID)
    {
        strID = strID.Trim();
        return GetStringWithNoErrorMsg(strID) switch
        {
            null => $"<color=magenta>NO ID:{strID}</color>",
            "" => $"<color=magenta>Empty String:{strID}</color>",
            var text => text,
        };
    }

    /// Nothing for an ID that isn't there.
    public string? GetStringWithNoErrorMsg(string strID)
    {
        var text = texts.ByID.GetValueOrDefault(strID);
        if (text is null) Log.Error("Text", $"Not found strID : {strID}");
        else if (text == "") Log.Error("Text", $"String is empty. strID : {strID}");
        return text;
    }

    static Texts Read(LanguageID language)
    {
        var file = Content.FileOf($"Data/StringDataBuildObject/{language}.json");
        if (language == DEFAULT_LANGUAGE_ID) return Merge(DataFile.ReadTexts(file), new([], []));
        var english = languages[(int)DEFAULT_LANGUAGE_ID].Value;
        return File.Exists(file) ? Merge(DataFile.ReadTexts(file), english) : english;
    }

    /// Adds what is missing from the fallback.
    static Texts Merge(Dictionary<string, Dictionary<string, string>> categories, Texts fallback)
    {
        var byID = categories.Values.SelectMany(texts => texts).ToDictionary();
        foreach (var (category, texts) in fallback.Categories)
        {
            foreach (var (id, text) in texts)
            {
                if (!byID.TryAdd(id, text)) continue;
                if (!categories.TryGetValue(category, out var own)) categories[category] = own = [];
                own[id] = text;
            }
        }
        return new(byID, categories);
    }
}
