namespace Fernwick;

/// <summary>The pages. Their names are the names of their templates.</summary>
public enum PageID
{
    None = 0, Empty = 1, Intro = 2, LoadingOutGame = 4, LoadingInGame = 5, InGame = 6, LoadingRefresh = 7, NewLobby = 8,
}

/// <summary>The panels that the lobby swipes through.</summary>
public enum PanelID { None = 0, LobbyMap = 1, LobbyInbox = 2, LobbyMain = 3, LobbyTeam = 4, LobbyRank = 5 }

/// <summary>The popups. Their names are the names of their templates.</summary>
public enum PopupID
{
    None = 0, MsgConfirm = 1, MsgBox = 2, MsgModeless = 3, MsgTooltip = 4, Dialogue = 5, BigMsgBox = 6, Welcome = 7,
    InGameOption = 8, InGameQuitConfirm = 9, OutGameOption = 10, PrePlay = 12, WinningStreakGuide = 14, Continue = 15,
    OutOfMove = 16, LevelFail = 17, LivesMore = 19, LivesInBox = 20, Shop = 22, Reward = 23, General = 24,
    MiniNonCashShop = 25, Cheat = 26, Auto = 27, OutGameQuitConfirm = 28, NoneReward = 29, ContinueAd = 34, BingoMission = 35,
    NickName = 37, NickNameEdit = 38, ForestLeagueGuide = 39, ForestLeagueStart = 40, ForestLeaguePlay = 41,
    ForestLeagueStartReward = 42, ForestLeagueResult = 43, ForestLeagueLeaderBoard = 44, ForestLeagueBlockAccess = 45,
    GeneralForceOneButton = 47, SingleQuest = 49, ShopItemPackageDetail = 50, ForestLeagueReward = 51, BingoGuide = 52,
    PrePlayBonusInfo = 53, NewLobbyShowObtainHotTime = 54, BoosterReward = 57, PonyRacePlay = 61, PonyRaceWinnerGuide = 62,
    PonyRace = 63, PonyRaceBlockAccess = 65, RewardTooltip = 66, NeverEndingParade = 67, HalloweenFeastGuide = 68,
    HalloweenFeast = 69, HalloweenFeast2nd = 70, GhostParty = 71, ResourceThemeShow = 72, GrandCarnival = 73,
    GrandCarnivalPrePlay = 74, TicketsMore = 75, TicketsInbox = 76, GrandCarnivalLevelFail = 77, GrandCarnivalGuide = 78,
    InGameGoalTutorial = 79, GrandCarnivalContinue = 80, GrandCarnivalContinueAd = 81, GrandCarnivalInGameQuitConfirm = 82,
    HollyJollyChristmasGuide = 83, HollyJollyChristmas = 84, HollyJollyChristmas2nd = 85, ChristmasDeal = 86,
    InGameGoalInfoUnitTooltip = 87, UnlockLevelTooltip = 88, AllStarArenaStart = 89, AllStarArenaPrePlay = 90,
    AllStarArenaLevelFail = 91, AllStarArenaLeaderBoard = 92, AllStarArenaInGameQuitConfirm = 93, AllStarArenaGuide = 94,
    AllStarArenaContinueAd = 95, AllStarArenaContinue = 96, AllStarArenaGeneral = 97, AllStarArenaIntro = 98,
    StepUpPackage = 99, SpringWreathGuide = 100, SpringWreath = 101, SpringWreath2nd = 102, SpringDeal = 103,
    GoalIconTooltip = 111, ComingSoon = 112, AboutTheGame = 113, DeleteAccountConfirm = 114, BasicMissionPlay = 115,
    BasicMissionOnGoing = 116, CustomReward = 117, SummerPackage = 10001, SummerEvent1 = 10002, SummerEvent2 = 10003,
    SummerEventGuide = 10004, SeasonPackage = 201, SeasonEventGuide = 202, SeasonEvent1 = 203, SeasonEvent2 = 204,
    SeasonEvent3 = 205, EpisodePuzzle = 301, EpisodePuzzleGuide = 302, EpisodeIslandView = 303, EpisodeAlbum = 304,
    ElementInventory = 401, MergeCollection = 402, NewEpisodeConfirm = 403, EnergyMore = 404, NotEnoughEnergy = 405,
    ComingSoonInMerge = 406, ElementInventoryGuide = 407, LobbyDev = 100001, AutoUI = 100002, InputTextAreaDev = 100003,
    AddID = 100004, DailyBonus = 118, OtherGames = 119, Help = 120, Gallery = 121, GalleryQuestion = 122,
    GalleryPlaces = 123, FairView = 124,
}
