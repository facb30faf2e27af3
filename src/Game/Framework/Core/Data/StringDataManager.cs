namespace Fernwick;

/// Every text that the player reads, by its ID, in one language.
public sealed partial class StringDataManager
{
    public const LanguageID DEFAULT_LANGUAGE_ID = LanguageID.English;
    public const string NoStringIDMsgStringFormat = "<color=magenta>NO ID:{0}</color>";
    public const string EmptyStringMsgStringFormat = "<color=magenta>Empty String:{0}</color>";

    readonly Dictionary<string, string> texts = [];

    public static StringDataManager I { get => World.Current.Find<StringDataManager>()!; set => World.Current.Set(value); }

    public LanguageID LanguageID { get; private set; }

    /// Once set, the game stays with this language whatever the device says.
    public LanguageID ForceLanguageID { get; set; }

    public bool ContainsID(string strID) => texts.ContainsKey(strID);

    /// A missing or empty text shows on the screen as a magenta mark that names the ID.
    public string GetString(string strID)
    {
        strID = strID.Trim();
        if (!texts.TryGetValue(strID, out var text))
        {
            Log.Error("Text", $"Not found strID : {strID}");
            return string.Format(NoStringIDMsgStringFormat, strID);
        }
        if (text != "") return text;
        Log.Error("Text", $"String is empty. strID : {strID}");
        return string.Format(EmptyStringMsgStringFormat, strID);
    }
}
