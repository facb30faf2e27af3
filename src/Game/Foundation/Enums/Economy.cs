namespace Fernwick;

public enum CurrencyType { None = 0, Cash = 1, Coin = 2, Star = 3, Life = 4, Ticket = 5, Energy = 6 }

/// Things that run for a time. 1 to 3 equal PrePlayBoosterType; 5 to 8 are the booster IDs 1 to 4, plus 4.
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
    None = 0, Daily = 3, Quest = 4, Bingo1 = 5, Bingo2 = 6, CinematicAD = 7, DailyReward = 8, Fix = 9, LeagueAfter4 = 10,
    LeagueTop3 = 11, Selection = 14, PonyRace2nd = 17, PonyRace3rd = 18, GrandCarnival_1st = 21, GrandCarnival_2nd = 22, GrandCarnival_3rd = 23,
    SeasonEvent = 201, SeasonEventUnclaimed = 202, MilestoneReward = 203, BasicMissionPinkBoxReward = 204,
    BasicMissionPurpleBoxReward = 205, BasicMissionNoneBoxReward = 206, BasicMissionLastReward = 207,
    MergeNewBuildingReward = 208, EpisodePuzzle_1st = 210, EpisodePuzzle_2nd = 211, EpisodePuzzle_3rd = 212, CustomReward = 213,
}

public enum TreasureBoxType { None = 0, Small = 1, Medium = 2, Large = 3 }

public enum GoodsIDType { None = 0, Reward = 1, Shop = 2 }


public enum ShopItemSortOrder { AllNormal = 0, AllRich = 1, FoldingNormal = 2, FoldingRich = 3, ComingSoon = 4 }

public enum ShopItemTag { None = 0, OnlyOnce = 1, Popular = 2, BestValue = 3 }

public enum ShopItemSpecialCondition { None = 0, StepUp = 1 }

/// Who sells things for money.
public enum StoreKind { None = 0, Practice = 1, PocketMoney = 2 }

/// Who lends films that bring a player something.
public enum AdvertiserKind { None = 0, Sample = 1 }
