namespace Fernwick;

/// <summary>Contents that open at a certain level. InGameBooster_Dart to InGameBooster_Fortune are the booster IDs 1 to 4, plus 5.</summary>
public enum ContentsOpenType
{
    None = 0, PrePlayBooster = 1, DailyBonus = 2, WinningStreak = 3, WinningStreakThreshold = 4, Quest = 5,
    InGameBooster_Dart = 6, InGameBooster_PartyBlower = 7, InGameBooster_Bowling = 8, InGameBooster_Fortune = 9,
    AdsButtons = 10, ShowFacebookButtonOnPrePlay = 11, MagicStar = 12, ForestLeague = 13, Bingo = 14, SingleQuest = 15,
    LobbyAdReward = 16, LobbyDealPackage = 17, HotTime = 18, StarProgression = 19, StarPath = 20, PonyRace = 21,
    NeverEndingParade = 22, HalloweenPackage = 23, HalloweenDesert1 = 24, HalloweenDesert2 = 25, GrandCarnival = 26,
    ChristmasPackage = 27, HollyJollyChristmas1 = 28, HollyJollyChristmas2 = 29, AllStarArena = 30, StepUpPackage = 31,
    SpringPackage = 32, DiySpringWreath1 = 33, DiySpringWreath2 = 34, BasicMission = 42, SummerPackage = 10001,
    SummerEvent1 = 10002, SummerEvent2 = 10003, SeasonPackage = 201, SeasonEvent1 = 203, SeasonEvent2 = 204,
    SeasonEvent3 = 205, EpisodePuzzle = 301, Energy = 302, Merge = 303,
}

public enum AlertType
{
    Always = 0, NewMission = 10, MissionComplete = 11, BingoMissionNotSelected = 12, StarPathIcon = 13,
    NeverEndingParadeIcon = 14, LobbyDealPackageIconBadge = 32, StepUpPackage = 33, ForestLeague = 40, PonyRace = 41,
    AllStarArena = 42, HalloweenDesert1 = 100, HalloweenDesert2 = 101, HalloweenFrameDeal = 103, ChristmasDesert1 = 104,
    ChristmasDesert2 = 105, ChristmasFrameDeal = 106, SpringWreath1 = 107, SpringWreath2 = 108, SpringFrameDeal = 109,
    SummerPackage = 10001, SummerEvent1 = 10002, SummerEvent2 = 10003, SeasonPackage = 201, SeasonEvent1 = 203,
    SeasonEvent2 = 204, SeasonEvent3 = 205, EpisodePuzzle = 301, EpisodeAlbum = 302, MergeEpisodeClear = 401,
    IslandGift = 402,
}

public enum ContentProgressType { None = 0, Start = 1, Progress = 2, Clear = 3 }

public enum ContentEventState { None = 0, InProgress = 1, RewardReady = 2, Rewarded = 3 }

public enum ContentEventType { None = 0, Decoration = 1, DealPackage = 2 }

public enum ForestLeagueSequence { None = 0, IsPlaying = 1 }

public enum PonyRaceSequence { None = 0, IsPlaying = 1 }

public enum AllStarArenaSequence { None = 0, IsPlaying = 1 }

public enum PonyRaceRewardType { BaseReward = 0, WinnersStreak = 1 }

public enum NickNameValidationResult { Success = 0, InvalidName = 1, InvalidLength = 2, NotSupportedChar = 3, Etc = 4 }

public enum ContentEventActionType { None = 0, PlayAppearAnimation = 1, OpenMainPopup = 2 }

public enum NeverEndingParadeState { None = 0, OnProcess = 1, Cooltime = 2 }
