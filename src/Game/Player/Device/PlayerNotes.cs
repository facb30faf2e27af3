namespace Fernwick;

/// What this device remembers of a player: switches, and what was last shown, so that screens move only what is new. What
/// only one contest notes lies with that contest.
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
    public long currentVersionUpdatedTimeTicks;
    public string currentVersion = "";
    public string countryCode = "";
    public int devDateTimeOffset;
    public int devServerTimeOffset;

    // ---- what was last shown or tapped

    public int lastPlayedLevelCategoryID;
    public int lastPurchasedLobbyDealPackageIndex;
    public long lastPurchasedDealPackageTimeTicks;
    public long lastForcedShownLobbyDealPackageTimeTicks;
    public bool isClickedAlertInThisTime;
    public int lastLoadingTipIndex = -1;
    public long lastSkillLockTooltipShow;
    public long lastShowAppearNeverEndingParadeTimeTicks;
    public long lastOpenedNeverEndingParadeTimeTicks;
    public uint showRefreshSingleQuestUID;
    public uint showProgressSingleQuestUID;
    public int ShowProgressSingleQuestProgress;

    // ---- missions and events

    public uint showRefreshGrandCarnivalUID;
    public uint showRefreshBingoMissionUID;
    public uint showProgressBingoMissionCellUID;
    public int showProgressBingoMissionCellProgress;
    public long bingoTimeTicksForLog;
    public int bingoClearCountTodayForLog;
    public int bingoCellClearCountTodayForLog;
    public int lastShownBasicMissionProgress;
    public int lastShownParadeProgress;
    public uint currentBasicMissionUID;
    public bool isShownBasicMissionOnGoingPopup;

    /// The last missions that were done and whose popup has opened by itself for that.
    public List<uint> toldMissionUIDs = [];

    // ---- the merge board, events and offers

    public int lastShownTooltip_EpisodePuzzleID;
    public List<int> notShownDirection_EpisodePuzzlePieceList = [];
    public int albumScrollUnitIndex = -1;
    public List<ContentEventHistory> contentEventHistory = [];
    public int madePurchaseCountBeforeEndInGame;
    public long lastForcedShownStepUpPackageTimeTicks;

    // ---- questions

    public bool ShowRefreshGrandCarnival(uint uid) => uid == showRefreshGrandCarnivalUID;
    public bool ShowRefreshSingleQuest(uint uid) => uid == showRefreshSingleQuestUID;
    public bool ShowRefreshBingoMission(uint uid) => uid == showRefreshBingoMissionUID;
    public void ResetShowRefreshGrandCarnival() => showRefreshGrandCarnivalUID = 0;
    public void ResetShowRefreshSingleQuest() => showRefreshSingleQuestUID = 0;
    public void ResetShowRefreshBingoMission() => showRefreshBingoMissionUID = 0;
    public void SetInstalledTime(DateTime time) => installedTime = Formats.GetGeneralFormat(time);
    public bool GetInstalledTime(out DateTime time) => Formats.TryParseGeneralTime(installedTime, out time);

    public ContentEventHistory GetOrCreateContentEventHistory(int contentsEventID, long startTimeTick)
    {
        var history = contentEventHistory.Find(entry => entry.contentsEventID == contentsEventID && entry.startTimeTick == startTimeTick);
        if (history is null) contentEventHistory.Add(history = new() { contentsEventID = contentsEventID, startTimeTick = startTimeTick });
        return history;
    }

    /// One run of an event.
    public sealed class ContentEventHistory
    {
        public int contentsEventID;
        public long startTimeTick;
        public bool isShownRewardTooltip, isShownComingSoon;
        public long lastFrameDealForcedShownTick;
        public int shownWinCount;
    }
}
