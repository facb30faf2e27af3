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

public sealed class NotificationScheduleData : ASingleIDData_Int
{
    public bool release;
    public string channel = "";
    public NotificationTrigger triggerType;
    public ContentsOpenType contentsType;
    public NotificationTriggerParam paramType;
    public int[] paramValue1 = [];
    public int[] paramValue2 = [];
    [ArrayGroup(1)] [StringDataID] public string[] titleIDs = [];
    [ArrayGroup(1)] [StringDataID] public string[] messageIDs = [];
}

/// What a loading screen shows, and for how long.
public sealed class LoadingTipData : ASingleIDData_Int
{
    [ArrayGroup(1)] public string[] tipResources = [];
    [ArrayGroup(1)] public float[] tipDurations = [];
    [ArrayGroup(1)] public float[] tipDurationsWithInterstitial = [];
}

/// A test group: it sees other tables under some keys.
public sealed class ABTestData : ASingleIDData_Int
{
    public string dataset = "";
    public int prob;
    [ArrayGroup(1)] public DataManager.Key[] redirectFrom = [];
    [ArrayGroup(1)] public DataManager.Key[] redirectTo = [];
}

/// A command of the cheat console.
public sealed class CheatData : ASingleIDData_String
{
    public string category = "";
    public PageID[] availablePageCategory = [];
    public PopupID[] availablePopupCategory = [];
    [ArrayGroup(1)] public string[] paramNames = [];
    [ArrayGroup(1)] public string[] paramDescriptions = [];
    [ArrayGroup(1)] public string[] paramExamples = [];
    public string description = "";
    public int level;
}

/// An automatic walk through the screens.
public sealed class AutoUIData : ASingleIDData_String
{
    public string user = "";
    public bool purchase;
    public int continueCount;
    public int setGold;
    public int addMoveCount;
    public bool playGrandCarnival;
    public bool resetGrandCarnival;
    public bool playAllStarArena;
    public int setPowerUpTerm;
    public string description = "";

    /// Set by code, never by a row.
    public bool FastLobbyProcess { get; set; }
}
