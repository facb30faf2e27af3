namespace Fernwick;

/// The pages. Their names are the names of their templates.
public enum PageID
{
    None = 0, Empty = 1, Intro = 2, LoadingOutGame = 4, InGame = 6, LoadingRefresh = 7, NewLobby = 8,
}

/// The panels that the lobby swipes through.
public enum PanelID { None = 0, LobbyMap = 1, LobbyInbox = 2, LobbyMain = 3, LobbyTeam = 4, LobbyRank = 5 }

/// The popups. Their names are the names of their templates.
public enum PopupID
{
    None = 0, MsgConfirm = 1, MsgBox = 2, MsgModeless = 3, MsgTooltip = 4, BigMsgBox = 6, Welcome = 7, InGameOption = 8,
    InGameQuitConfirm = 9, OutGameOption = 10, PrePlay = 12, Continue = 15, LevelFail = 17, LivesMore = 19, Shop = 22,
    Reward = 23, General = 24, MiniNonCashShop = 25, Cheat = 26, Auto = 27, OutGameQuitConfirm = 28, NoneReward = 29,
    ContinueAd = 34, BingoMission = 35, NickName = 37, NickNameEdit = 38, ForestLeagueGuide = 39, ForestLeagueStart = 40,
    ForestLeagueResult = 43, ForestLeagueLeaderBoard = 44, GeneralForceOneButton = 47, SingleQuest = 49,
    ShopItemPackageDetail = 50, BingoGuide = 52, BoosterReward = 57, PonyRacePlay = 61, PonyRaceWinnerGuide = 62, PonyRace = 63,
    RewardTooltip = 66, NeverEndingParade = 67, ResourceThemeShow = 72, GrandCarnival = 73, GrandCarnivalPrePlay = 74,
    TicketsMore = 75, TicketsInbox = 76, GrandCarnivalGuide = 78, InGameGoalInfoUnitTooltip = 87, UnlockLevelTooltip = 88,
    AllStarArenaStart = 89, AllStarArenaPrePlay = 90, AllStarArenaLevelFail = 91, AllStarArenaLeaderBoard = 92,
    AllStarArenaInGameQuitConfirm = 93, AllStarArenaGuide = 94, AllStarArenaContinueAd = 95, AllStarArenaContinue = 96,
    AllStarArenaIntro = 98, StepUpPackage = 99, AboutTheGame = 113, DeleteAccountConfirm = 114, BasicMissionPlay = 115,
    BasicMissionOnGoing = 116, CustomReward = 117, DailyBonus = 118, OtherGames = 119, Help = 120, SummerPackage = 10001,
    SummerEvent1 = 10002, SummerEvent2 = 10003, SeasonPackage = 201, SeasonEventGuide = 202, SeasonEvent1 = 203,
    SeasonEvent2 = 204, SeasonEvent3 = 205,
    EpisodePuzzle = 301, EpisodePuzzleGuide = 302, EpisodeIslandView = 303, EpisodeAlbum = 304, ElementInventory = 401,
    MergeCollection = 402, NewEpisodeConfirm = 403, EnergyMore = 404, NotEnoughEnergy = 405, ElementInventoryGuide = 407,
    LobbyDev = 100001, AutoUI = 100002, InputTextAreaDev = 100003, AddID = 100004,
}
