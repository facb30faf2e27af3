namespace Fernwick;

public enum CurrencyType { None = 0, Cash = 1, Coin = 2, Star = 3, Life = 4, Ticket = 5, Energy = 6 }

/// <summary>Items with a time limit. 1 to 3 equal PrePlayBoosterType; 5 to 8 are the booster IDs 1 to 4, plus 4.</summary>
public enum TimeBasedItemType
{
    None = 0, PrePlayBoosterLine = 1, PrePlayBoosterArea = 2, PrePlayBoosterColor = 3, Heart = 4, BoosterDart = 5,
    BoosterPartyBlower = 6, BoosterBowling = 7, BoosterFortune = 8, HotTime = 9, DoubleCardReward = 10, FreeBingoRefresh = 11,
    AddMaxLife3 = 12, StarPath = 13, Ticket = 14,
}

public enum PrePlayBoosterType { None = 0, Line = 1, Area = 2, Color = 3 }

public enum RewardBoxLevel { None = 0, Level1 = 1, Level2 = 2, Level3 = 3 }

public enum RewardBoxType
{
    None = 0, MidPointLevelBox = 1, EndPointLevelBox = 2, Daily = 3, Quest = 4, Bingo1 = 5, Bingo2 = 6, CinematicAD = 7,
    DailyReward = 8, Fix = 9, LeagueAfter4 = 10, LeagueTop3 = 11, Random1 = 12, Random2 = 13, Selection = 14,
    NoTapToContinue = 15, PonyRace1st = 16, PonyRace2nd = 17, PonyRace3rd = 18, HalloweenFeast = 19,
    HalloweenFeastUnclaimed = 20, GrandCarnival_1st = 21, GrandCarnival_2nd = 22, GrandCarnival_3rd = 23, ChristmasEvent = 24,
    ChristmasEventUnclaimed = 25, SpringWreath = 26, SpringWreathUnclaimed = 27, SummerEvent = 28, SummerEventUnclaimed = 29,
    SeasonEvent = 201, SeasonEventUnclaimed = 202, MilestoneReward = 203, BasicMissionPinkBoxReward = 204,
    BasicMissionPurpleBoxReward = 205, BasicMissionNoneBoxReward = 206, BasicMissionLastReward = 207,
    MergeNewBuildingReward = 208, NoneRewardEffect = 209, EpisodePuzzle_1st = 210, EpisodePuzzle_2nd = 211,
    EpisodePuzzle_3rd = 212, CustomReward = 213,
}

public enum TreasureBoxType { None = 0, Small = 1, Medium = 2, Large = 3 }

public enum GoodsIDType { None = 0, Reward = 1, Shop = 2 }

public enum ShopItemSortOrder { AllNormal = 0, AllRich = 1, FoldingNormal = 2, FoldingRich = 3, ComingSoon = 4 }

public enum ShopItemTag { None = 0, OnlyOnce = 1, Popular = 2, BestValue = 3 }

public enum ShopItemSpecialCondition { None = 0, StepUp = 1 }

/// <summary>Stores that sell things for money.</summary>
public enum StoreKind { None = 0, Practice = 1, PocketMoney = 2 }

/// <summary>Providers of the videos that bring the player a reward.</summary>
public enum AdvertiserKind { None = 0, Sample = 1 }

public enum InterstitialZone { OutGameLoading = 0, AppFocus = 1 }

public enum RewardVideoType { LivesMore = 0, PreBooster = 1, LobbyAdReward = 2 }

/// <summary>Names in reports for things that coins are spent on.</summary>
public enum VirtualItemName
{
    RefillHeart = 0, NonCashShopItem = 1, Continue = 2, RefillTicket = 3, CoolTimeRefresh = 4, Energy = 5,
}

public enum ContinueRewardType { MoveCount = 0, Line = 1, Area = 2, Color = 3 }

/// <summary>Pictures for the parts of a reward.</summary>
public enum RewardIconType
{
    None = 0, Coin = 1, Life = 2, SurplusLife = 3, PrePlayBooster_Line = 4, PrePlayBooster_Area = 5, PrePlayBooster_Color = 6,
    Booster_Dart = 7, Booster_PartyBlower = 8, Booster_Bowling = 9, Booster_Fortune = 10, FreePrePlayBooster_Line = 11,
    FreePrePlayBooster_Area = 12, FreePrePlayBooster_Color = 13, FreeBooster_Dart = 14, FreeBooster_PartyBlower = 15,
    FreeBooster_Bowling = 16, FreeBooster_Fortune = 17, VideoRewardedPrePlayBooster_Line = 18,
    VideoRewardedPrePlayBooster_Area = 19, VideoRewardedPrePlayBooster_Color = 20, TimeBasedItem_PrePlayBoosterLine = 21,
    TimeBasedItem_PrePlayBoosterArea = 22, TimeBasedItem_PrePlayBoosterColor = 23, TimeBasedItem_Life = 24,
    TimeBasedItem_BoosterDart = 25, TimeBasedItem_BoosterPartyBlower = 26, TimeBasedItem_BoosterBowling = 27,
    TimeBasedItem_BoosterFortune = 28, TimeBasedItem_HotTime = 29, TimeBasedItem_DoubleCardReward = 30,
    TimeBasedItem_FreeBingoRefresh = 31, TimeBasedItem_AddMaxLife3 = 32, Ticket = 33, SurplusTicket = 34,
    TimeBasedItem_Ticket = 35, RemoveAds = 36, Energy = 37, PicturePart = 38,
}

public enum NonCashShopValueType { None = 0, Value1 = 1, Value2 = 2 }

public enum RewardTooltipType { Normal = 0, PonyRace = 1 }
