namespace Fernwick;

/// <summary>Notes of this device about a player: settings, and the state that screens have shown last, so that they animate only what is new. Each
/// content declares its own fields in its folder.</summary>
public sealed partial class PlayerNotes
{
    public string ID = "";
    public LanguageID languageID;
    public int startLevelGroup;
    public int startLevel;

    // ---- switches

    public bool isOnSfx = true;
    public bool isOnBgm = true;
    public bool isOnNotify = true;
    public bool impatientInput = true;
    public bool useDifficulty = true;
    public bool isOnTutorial;
    public bool isOnReleaseLevel;

    // ---- this device and its versions

    public int sessionCount;
    public string installedTime = "";
    public string installedVersion = "";
    public long currentVersionUpdatedTicks;
    public string currentVersion = "";
    public string countryCode = "";

    /// <summary>IP address of this device, as a server sees it.</summary>
    public string userDeviceIP = "";
    public int devDateTimeOffset;
    public int devServerTimeOffset;

    // ---- the last actions and messages

    public int lastPlayedLevelCategoryID;
    public int madePurchaseCountBeforeEndInGame;
    public int lastLoadingTipIndex = -1;
    public long lastSkillLockTooltipShow;

    /// <summary>Contents whose opening the fair has announced.</summary>
    public List<ContentsOpenType> toldContents = [];

    /// <summary>Level at which the player was told that more levels will come; 0 if never.</summary>
    public int endToldAtLevel;

    /// <summary>Time of the last reminder about new lives, or of the next one if it is planned already.</summary>
    public long lifeReminderTicks;

    public bool IsFirstSession => sessionCount < 2;
    public bool IsAfterSecondSession => sessionCount > 1;

    public bool HasInstalledTime() => installedTime != "";
    public void SetInstalledTime(DateTime time) => installedTime = Formats.GetGeneralFormat(time);
    public bool GetInstalledTime(out DateTime time) => Formats.TryParseGeneralTime(installedTime, out time);
}
