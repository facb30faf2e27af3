namespace Fernwick;

/// <summary>Former names of saved fields, with the present ones.
/// Add an entry when you rename a saved field: earlier saves go by the former name.</summary>
static class FormerNames
{
    static readonly Dictionary<string, string> _names = new()
    {
        ["absolutLogicAccessTimeID"] = "absoluteLogicAccessTimeID", ["absolutLogicPurchaseID"] = "absoluteLogicPurchaseID",
        ["addedTimeTick"] = "addedTicks", ["addedTimeTicks"] = "addedTicks", ["allStarArenaEnteredTick"] = "allStarArenaEnteredTicks",
        ["allStarArenaLastCycleStartTimeTick"] = "allStarArenaLastCycleStartTicks",
        ["allStarArenaLastServerSyncTick"] = "allStarArenaLastServerSyncTicks", ["arenaEndTimeTick"] = "arenaEndTicks",
        ["arenaEnteredTimeTick"] = "arenaEnteredTicks", ["arenaStartTimeTick"] = "arenaStartTicks",
        ["basicMissionEndTimeTick"] = "basicMissionEndTicks", ["bingoTimeTicksForLog"] = "bingoTicksForLog", ["multiPlayData"] = "contests",
        ["countryRankingLastServerSyncTick"] = "countryRankingLastServerSyncTicks",
        ["currentVersionUpdatedTimeTicks"] = "currentVersionUpdatedTicks", ["endTimeTicks"] = "endTicks",
        ["enterInGameTimeTicks"] = "enterInGameTicks", ["finishedTimeTicks"] = "finishedTicks",
        ["forestLeagueLastCycleEndUtcTimeTick"] = "forestLeagueLastCycleEndUtcTicks",
        ["forestLeagueLastExperiencedLeagueEndTick"] = "forestLeagueLastExperiencedLeagueEndTicks",
        ["forestLeagueLastServerSyncTick"] = "forestLeagueLastServerSyncTicks",
        ["forestLeaguePrevCycleEndUtcTimeTick"] = "forestLeaguePrevCycleEndUtcTicks", ["frameDealOrderList"] = "frameOrderList",
        ["frameDealID"] = "pictureID", ["lastAttendedLeagueStartTimeTick"] = "lastAttendedLeagueStartTicks",
        ["lastCheckTimeTicks"] = "lastCheckTicks", ["lastEnergyFillTimeTicks"] = "lastEnergyFillTicks",
        ["lastForcedShownLobbyDealPackageTimeTicks"] = "lastForcedShownLobbyDealPackageTicks",
        ["lastForcedShownStepUpPackageTimeTicks"] = "lastForcedShownStepUpPackageTicks", ["lastFureTimeTick"] = "lastFutureTicks",
        ["lastFutureTimeTick"] = "lastFutureTicks", ["lastHeartFillTimeTicks"] = "lastLifeFillTicks",
        ["lastLifeFillTimeTicks"] = "lastLifeFillTicks", ["lastLobbyUpdateTimeTicks"] = "lastLobbyUpdateTicks",
        ["lastObtainedDailyBonusTimeTicks"] = "lastObtainedDailyBonusTicks", ["lastObtainedHotTimeTimeTicks"] = "lastObtainedHotTimeTicks",
        ["lastObtainedLobbyAdRewardTimeTicks"] = "lastObtainedLobbyAdRewardTicks",
        ["lastOpenedNeverEndingParadeTimeTicks"] = "lastOpenedParadeTicks", ["lastFrameDealForcedShownTick"] = "lastPictureForcedShownTicks",
        ["lastPurchasedDealPackageTimeTicks"] = "lastPurchasedDealPackageTicks", ["lastPurchasedEnergyTimeTicks"] = "lastPurchasedEnergyTicks",
        ["lastPurchasedIAPTimeTicks"] = "lastPurchasedIAPTicks", ["lastPurchasedTimeTicks"] = "lastPurchasedTicks",
        ["lastSaveTimeTicks"] = "lastSaveTicks", ["lastShowAppearNeverEndingParadeTimeTicks"] = "lastShowAppearParadeTicks",
        ["lastShowTimeTicks"] = "lastShowTicks", ["lastTicketFillTimeTicks"] = "lastTicketFillTicks", ["lastUpdatedTimeTicks"] = "lastUpdatedTicks",
        ["lastUpdateTick"] = "lastUpdateTicks", ["leagueEndTimeTick"] = "leagueEndTicks", ["leagueStartTimeTick"] = "leagueStartTicks",
        ["neverEndingParadeID"] = "paradeID", ["neverEndingParadeStartTimeTicks"] = "paradeStartTicks",
        ["pieceGenerateLockedGoalElementIDList"] = "pieceGenerateSiteIDList", ["ponyRaceLastServerSyncTick"] = "ponyRaceLastServerSyncTicks",
        ["raceStartTimeTick"] = "raceStartTicks", ["rewardedTimeTicks"] = "rewardedTicks", ["contentEventDataList"] = "seasonDataList",
        ["contentEventHistory"] = "seasonHistory", ["contentsEventID"] = "seasonID",
        ["ShowProgressSingleQuestProgress"] = "ShowProgressWishProgress", ["showProgressSingleQuestUID"] = "showProgressWishUID",
        ["showRefreshSingleQuestUID"] = "showRefreshWishUID", ["lockedGoalElementID"] = "siteID", ["startTick"] = "startTicks",
        ["startTimeTick"] = "startTicks", ["startTimeTicks"] = "startTicks", ["surplusHeartDataList"] = "surplusLifeDataList", ["tick"] = "ticks",
        ["quest"] = "wish", ["singleQuest"] = "wish", ["questDay"] = "wishDay", ["singleQuestDay"] = "wishDay", ["questIndex"] = "wishIndex",
        ["singleQuestMissionIndex"] = "wishMissionIndex", ["worldRankingLastServerSyncTick"] = "worldRankingLastServerSyncTicks",
    };

    /// <summary>Returns the present name of the field, or null if it never had another one.</summary>
    public static string? FindPresent(string name) => _names.GetValueOrDefault(name);
}
