using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Fernwick;

/// <summary>Every text that the player reads, by its ID, in one language. Texts that the language lacks are in English.</summary>
public sealed class StringDataManager
{
    public const LanguageID DefaultLanguageID = LanguageID.English;

    /// <summary>Means "no text" in tables.</summary>
    public const string StringDataIDNoneValue = "none";

    sealed record Texts(Dictionary<string, string> ByID, Dictionary<string, Dictionary<string, string>> Categories);

    /// <summary>Read once for all worlds.</summary>
    static readonly Lazy<Texts>[] _shipped = LanguagesIn(Content.FileOf("Data/StringDataBuildObject"));

    readonly Lazy<Texts>[] _languages;
    Texts _texts = new([], []);
    LanguageFormat _format = null!;

    [AllowNull] public static StringDataManager I { get => World.Current.Find<StringDataManager>()!; set => World.Current.Set(value); }

    public LanguageID LanguageID { get; private set; }

    public static StringDataManager Init(LanguageID languageID)
    {
        I = new(languageID);
        World.Current.Set<TextSource>(static id => I.GetString(id));
        World.Current.Set(I._format.Numbers);
        Log.Info("System", "StringDataManager initialized");
        return I;
    }

    public StringDataManager(LanguageID languageID) : this(languageID, _shipped) { }
    internal StringDataManager(LanguageID languageID, string folder) : this(languageID, LanguagesIn(folder)) { }

    StringDataManager(LanguageID languageID, Lazy<Texts>[] languages)
    {
        _languages = languages;
        Load(languageID);
    }

    public void Load(LanguageID languageID)
    {
        LanguageID = languageID;
        _format = new(languageID);
        _texts = _languages[(int)languageID].Value;
    }

    public bool ContainsID(string strID) => _texts.ByID.ContainsKey(strID);

    public Dictionary<string, string>? GetDictionary(string category) => _texts.Categories.GetValueOrDefault(category);

    /// <summary>A missing or empty text shows on the screen as a magenta mark that names the ID.</summary>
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

    /// <summary>Returns the text with these values for {0}, {1} and so on, in the format of the language.</summary>
    public string GetString(string strID, params ReadOnlySpan<object?> values) => string.Format(_format, GetString(strID), values);

    /// <summary>Returns null for an unknown ID, where `GetString` returns a text that shows the mistake on the screen.</summary>
    public string? GetStringWithNoErrorMsg(string strID)
    {
        var text = _texts.ByID.GetValueOrDefault(strID);
        if (text is null) Log.Error("Text", $"Not found strID : {strID}");
        else if (text == "") Log.Error("Text", $"String is empty. strID : {strID}");
        return text;
    }

    static Lazy<Texts>[] LanguagesIn(string folder)
    {
        var languages = new Lazy<Texts>[Enum.GetValues<LanguageID>().Length];
        for (var i = 0; i < languages.Length; i++)
        {
            var language = (LanguageID)i;
            languages[i] = new(() =>
                Read(Path.Combine(folder, $"{language}.json"), language == DefaultLanguageID ? null : languages[(int)DefaultLanguageID].Value));
        }
        return languages;
    }

    /// <summary>A file that can't be read counts as one without texts.</summary>
    static Texts Read(string file, Texts? fallback)
    {
        fallback ??= new([], []);
        try
        {
            return File.Exists(file) ? Merge(DataFile.ReadTexts(file), fallback) : fallback;
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error("Text", $"A language can't be read: {e.Message}");
            return fallback;
        }
    }

    /// <summary>Adds the texts that the language lacks.</summary>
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
