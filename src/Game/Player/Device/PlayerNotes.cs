namespace Fernwick;

/// What this device remembers of a player: switches, and what was last shown, so that screens move only what is new.
public sealed class PlayerNotes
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
    public long lastShowAppearNeverEndingParadeTimeTicks;
    public long lastOpenedNeverEndingParadeTimeTicks;
    public uint showRefreshSingleQuestUID;
    public uint showProgressSingleQuestUID;
    public int ShowProgressSingleQuestProgress;

    // ---- the league

    public bool forestLeagueIsShownTooltip;
    public int forestLeagueLastPopupShownRanking = -1;
    public bool forestLeagueOnceAnimation;
    public long forestLeagueLastExperiencedLeagueEndTick;
    public long forestLeagueLastServerSyncTick;
    public bool afterForestLeagueEndedFetch;

    // ---- the race

    public bool ponyRaceIsShownTooltip;
    public long ponyRaceLastServerSyncTick;
    public int ponyRaceLastShownRanking;
    public int ponyRaceLastAccumulatedAttendCountForAction = -1;
    public bool afterPonyRaceEndedFetch;
    public List<RaceLastRecord> ponyRaceRecordList = [];

    // ---- the arena

    public long allStarArenaLastServerSyncTick;
    public int allStarArenaLastPopupShownRanking = -1;
    public bool allStarArenaOnceAnimation;
    public uint lastShowAllStarArenaStartPopupUID, lastShowAllStarArenaStartLockedPopupUID;
    public long lastSkillLockTooltipShow;
    public bool afterAllStarArenaEndedFetch;

    // ---- rankings

    public int worldRankingLastShownRanking = -1;
    public long worldRankingLastServerSyncTick;
    public int countryRankingLastShownRanking = -1;
    public long countryRankingLastServerSyncTick;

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

    public sealed class RaceLastRecord
    {
        public string deviceID = "";
        public int lastLevel;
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
