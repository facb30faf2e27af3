namespace Fernwick;

/// <summary>Every change of the player record. Numbers are stored in logs.</summary>
public enum ProtocolID
{
    None = 0, GetPlayerRecord = 11, ChangeLevelGroup = 12, ChangeLevel = 13, ConsumeSurplusHeart = 14, RefillHeart = 15, RewardVideo = 16,
    PurchaseShopItem = 17, PurchaseNonCashShopItem = 18, ClaimDailyBonusReward = 19, GetReward = 20, SaveTutorial = 21,
    NickName = 27, ForestLeagueProgressSequence = 28, ForestLeagueGetReward = 29,
    ForestLeagueFetchScore = 30, PonyRaceProgressSequence = 31, PonyRaceFetchUserData = 32, PonyRaceGetReward = 33,
    GetLevelMilestoneReward = 34, SetLastLobbyUpdateTime = 35, StartContentEvent = 36, GetRewardContentEvent = 37,
    GetFinalRewardContentEvent = 38, UpdateContentEvent = 39, PurchaseContentEvent = 40, ConsumeSurplusTicket = 41, RefillTicket = 42,
    StartInGame = 111, EndInGame = 112, ContinueInGame = 113, GoOnInLevel = 114, ClaimStarMissionReward = 212, RefreshBingoMission = 213,
    ClaimBingoMissionReward = 214, ClaimBingoMissionCellReward = 215, ChangePlayingBingoMissionCoord = 216, ClaimSingleQuest = 217,
    ProcessRemainingMainLevelCategoryReward = 301, RestoreTimeFromPausedState = 302, ObtainNeverEndingParade = 303,
    ClearGrandCarnivalLevel = 304, RefreshGrandCarnival = 305, GetAllStarArenaLevelReward = 306, AllStarArenaProgressSequence = 307,
    AllStarArenaFetchUserData = 308, AllStarArenaGetReward = 309, UpdateStepUpData = 310, StepUp = 311, UpdateStepUpLastCheckTime = 312,
    GetCSReward = 313, BasicMissionGetReward = 314, CheckRefreshBasicMission = 315, GetCustomReward = 316, GetPocketMoney = 317,
    PutUpContentEvent = 319, PutAwayContentEvent = 320, PurchaseGoldenFrame = 321, TakeOvernightPresent = 322,
    MergeSystem_TouchBoard = 10001,
    MergeSystem_TouchSpawner = 10002, MergeSystem_InsertToElementInventory = 10003, MergeSystem_OutFromElementInventory = 10004,
    MergeSystem_InsertToRewardElementInventory = 10005, MergeSystem_OutFromRewardElementInventory = 10006,
    MergeSystem_SetElementOnBoard = 10007, GetNewMergeEpisode = 10008, MergeSystem_DragBoard = 10009,
    MergeSystem_AddElementInventorySlot = 10010, MergeSystem_DisposeElement = 10011, MergeSystem_PurchaseEnergy = 10012,
    EpisodePuzzleMakePiece = 10013, EpisodePuzzleMovePiece = 10014, EpisodePuzzleMoveToNextEpisode = 10015, EpisodePuzzleOpen = 10016,
    EpisodePuzzleExample = 10017, TidyLastIsland = 10018, BuildIslandAgain = 10019, TakeIslandGift = 10020,
    BringIslandGift = 10021,
    Cheat = 99999, Cheat_InGameBooster = 100000,
}

/// <summary>Codes below `Fail` are refusals that callers can deal with. From `Fail` on, something is wrong.</summary>
public enum ProtocolErrorCode
{
    Success = 0, NotEnoughHeart = 1, NotEnoughGold = 2, NotEnoughStar = 3, FullHeart = 4, NewDataArrived = 5, RefreshCountMax = 6,
    NotEnoughTicket = 7, FullTicket = 8, NotEnoughEnergy = 9, EnergyCooltime = 10, InvalidMergeElementDispose = 11, FullMergeBoard = 12,
    WaitTimer = 13, CooltimeFinished = 14, OtherRun = 15, Fail = 10001, InvalidLevel = 10002, InvalidLevelGroup = 10003, NotFoundSurplusHeart = 10004,
    NotEnoughSurplusHeart = 10005, StillOnCooltime = 10006, NotOpenedContents = 10007, RefreshCooltime = 10008, NotYetRefreshTime = 10009,
    NeverEndingParadeFinished = 10010, NotFoundSurplusTicket = 10011, NotFoundMission = 10101, NotEnoughMissionGoal = 10102,
    NotFoundRewardData = 10103, AlreadyRewardedMission = 10104, InvalidCoord = 10105, NotFoundBingoMissionCell = 10106, NoUserInfo = 99996,
    NoRequestParam = 99997, DoNothing = 99998, InvalidCheat = 99999,
}
