namespace Fernwick;

/// What this device remembers of a player: switches, and what was last shown, so that screens move only what is new. What
/// only one content notes lies with that content.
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

    /// Where a server has seen it.
    public string userDeviceIP = "";
    public int devDateTimeOffset;
    public int devServerTimeOffset;

    // ---- what was last done and shown

    public int lastPlayedLevelCategoryID;
    public int madePurchaseCountBeforeEndInGame;
    public int lastLoadingTipIndex = -1;
    public long lastSkillLockTooltipShow;
    public bool hasToldSkill;

    /// What has opened on the road and shown itself in the fair.
    public List<ContentsOpenType> toldContents = [];

    /// The level behind the last one, where the player has heard that more are coming.
    public int endToldAtLevel;

    /// When the desktop last told of a new life, or will.
    public long lifeReminderTicks;

    public bool IsFirstSession => sessionCount < 2;
    public bool IsAfterSecondSession => sessionCount > 1;

    public bool HasInstalledTime() => installedTime != "";
    public void SetInstalledTime(DateTime time) => installedTime = Formats.GetGeneralFormat(time);
    public bool GetInstalledTime(out DateTime time) => Formats.TryParseGeneralTime(installedTime, out time);
}
