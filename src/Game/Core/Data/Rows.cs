/*
 * Defines the rows of the game's data tables, one class for each kind of row, from boosters and
 * missions to difficulty, events, leagues and the merge game. Rows are mostly plain public fields,
 * and text and array fields start out empty rather than null. A row takes its int or string key
 * from its base class or builds one in GetID, joining two or three fields where one number covers
 * several rows. Dependency marks tie a number to the table it points into, and ArrayGroup marks
 * tie arrays that belong together. Only a few rows compute anything: the difficulty sequence drops
 * its unused slots, and the skill override picks its extra moves by try count.
 */
namespace Fernwick;

public sealed class ABTestData : ASingleIDData_Int
{
    public string dataset = "";
    public int prob;
    /// <summary>
    /// Both arrays hold keys of whole tables, not IDs of rows.
    /// </summary>
    public DataManager.Key[] redirectFrom = [];
    public DataManager.Key[] redirectTo = [];
}

public sealed class CheatData : ASingleIDData_String
{
    public string category = "";
    public PageID[] availablePageCategory = [];
    public PopupID[] availablePopupCategory = [];
    public string[] paramNames = [];
    public string[] paramDescriptions = [];
    public string[] paramExamples = [];
    public string description = "";
    public int level;
}

public sealed class BoosterData : ASingleIDData_Int
{
    [StringDataID] public string nameID = "";
    [StringDataID] public string descriptionID = "";
    [StringDataID] public string tutorialPopupDescriptionID = "";

    /// Its picture.
    public string icon = "";
    public bool highlightBoard;
}

public sealed class MissionData : ASingleIDData_Int
{
    /// <summary>
    /// Has no NoneValue, so zero is not declared as "no type" here, while a rewardID of zero below
    /// does stand for no reward.
    /// </summary>
    [Dependency(DataManager.Key.MissionTypeData)] public int missionTypeID;
    public MissionContentsType missionContentsType;
    public MissionDifficultyType difficulty;
    public int missionGoalCount;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public bool useForRandom;
    [StringDataID] public string descriptionID = "";
    public bool countInDescription;
}

public sealed class GameRewardData : ASingleIDData_Int
{
    public int gold;
    public int heart;
    public int surplusHeart;
    public int ticket;
    public int surplusTicket;
    public int energy;
    /// <summary>
    /// The group number ties arrays within one class only. Group 1 here has nothing to do with
    /// group 1 in ContinueData or EpisodeData. Entry i of the types goes with entry i of the
    /// counts, so add or remove entries in both at once.
    /// </summary>
    [ArrayGroup(1)] public PrePlayBoosterType[] prePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] prePlayBoosterCounts = [];
    /// <summary>
    /// Boosters used during play are named by row number and therefore carry a Dependency, while
    /// the pre-play ones are values of an enum and need no table to resolve them.
    /// </summary>
    [ArrayGroup(2)] [Dependency(DataManager.Key.BoosterData)] public int[] boosterIDs = [];
    [ArrayGroup(2)] public int[] boosterCounts = [];
    [ArrayGroup(3)] public TimeBasedItemType[] timeBasedItemTypes = [];
    [ArrayGroup(3)] public int[] timeBasedItemDurationInSeconds = [];
    [ArrayGroup(4)] public PrePlayBoosterType[] freePrePlayBoosterTypes = [];
    [ArrayGroup(4)] public int[] freePrePlayBoosterCounts = [];
    [ArrayGroup(5)] public int[] freeBoosterIDs = [];
    [ArrayGroup(5)] public int[] freeBoosterCounts = [];
    [ArrayGroup(6)] public PrePlayBoosterType[] videoRewardedPrePlayBoosterTypes = [];
    [ArrayGroup(6)] public int[] videoRewardedPrePlayBoosterCounts = [];
}

public sealed class ContinueData : ASingleIDData_Int
{
    public int needCoin;
    public int moveCount;
    public int continueCountID;
    public int videoCountID;
    /// <summary>
    /// Paired by index with the counts below, so both arrays need the same length.
    /// </summary>
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
}

public sealed class HeartRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class TicketRefillData : ASingleIDData_Int
{
    public int refillCount;
    public int price;
}

public sealed class WinStreakThresholdData : ASingleIDData_Int
{
    public int threshold;
    public int difficultyUp;
}

public sealed class HardWinStreakThresholdData : ASingleIDData_Int
{
    public int threshold;
    public int difficultyDown;
}

public sealed class LoseStreakThresholdData : ASingleIDData_Int
{
    public int threshold;
    public int difficultyDown;
}

public sealed class WinDegreeWeightData : ASingleIDData_Int
{
    public int remainMoveMin;
    public int degreeWeight;
}

public sealed class LoseDegreeWeightData : ASingleIDData_Int
{
    /// <summary>
    /// Counted in parts of ten thousand, so 2500 is a quarter and 10000 the whole. Mixing it up
    /// with percent would be wrong by a factor of a hundred.
    /// </summary>
    public int blockerScorePermyriadMin;
    public int degreeWeight;
}

public sealed class AccessTimeDiffData : ASingleIDData_Int
{
    public int accessTimeDiff;
    public int decreaseDifficulty;
    public int applyAdditiveLevel;
    public int additiveLevelCondition_TargetTryCountMin;
}

/// <summary>
/// The rows of one ID differ by pieceCount. ID 3 with 4 pieces and ID 3 with 5 pieces are two rows
/// with two keys, so a lookup needs both numbers.
/// </summary>
public sealed class StartDifficultyData : AData
{
    public int ID;
    public int pieceCount;
    public int initPieceConnection;
    public int initRate1;
    public int initRate2;
    public int initRate3;
    public int initRate4;
    public int initRate5;
    public int initRate6;
    public int earlySpawnChance1;
    public int earlySpawnChance2;
    public int earlySpawnChance3;
    public int earlySpawnChance4;
    public int earlySpawnChance5;
    public int earlySpawnChance6;
    /// <summary>
    /// The order of the parts matters: whoever builds a key for a lookup has to give the ID first
    /// and the piece count second.
    /// </summary>
    public override DataID GetID() => new DoubleID(ID, pieceCount);
}

public sealed class GeneralDifficultyData : AData
{
    public int ID;
    public int pieceCount;
    public int powerUpLineDirBlockerTarget;
    public int spawnChance1;
    public int spawnChance2;
    public int spawnChance3;
    public int spawnChance4;
    public int spawnChance5;
    public int spawnChance6;
    /// <summary>
    /// Has the same shape as the key of StartDifficultyData, so one pair of ID and piece count can
    /// address a row in either table.
    /// </summary>
    public override DataID GetID() => new DoubleID(ID, pieceCount);
}

public sealed class WinStreakData : ASingleIDData_Int
{
    public int streak;
    /// <summary>
    /// Shares group 1 with the counts below; rewardRate is a single value for the whole row, not
    /// one for each booster.
    /// </summary>
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
    public int rewardRate;
}

public sealed class ShopItemData : ASingleIDData_Int
{
    public int groupID;
    [StringDataID] public string titleID = "";
    public string description = "";
    public ShopItemTag tag;
    public int imageIndex;
    [StringDataID] public string lobbyDisplayTagID = "";
    public int lobbySaleBadgeID;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    /// <summary>
    /// Zero means that no store product is tied to the item. The rewardID above has no such value
    /// and has to name a real reward.
    /// </summary>
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    public string prefabResourcePath = "";
    /// <summary>
    /// Each layout has its own pair of columns, one for order and one for conflicts, so a new
    /// layout needs both. They are arrays, and an item may have no entry at all in a layout.
    /// </summary>
    public int[] sortOrderExpandNormal = [];
    public int[] conflictIDExpandNormal = [];
    public int[] sortOrderExpandRich = [];
    public int[] conflictIDExpandRich = [];
    public int[] sortOrderFoldingNormal = [];
    public int[] conflictIDFoldingNormal = [];
    public int[] sortOrderFoldingRich = [];
    public int[] conflictIDFoldingRich = [];
    public int[] sortOrderComingSoon = [];
    public int[] conflictIDComingSoon = [];
    public bool isGroupItem;
    public bool hideByOneTimePurchase;
    public bool hideByRichUser;
    public bool hideToTier0User;
    public ShopItemSpecialCondition specialCondition;
    public int specialConditionParam;
}

public sealed class InAppPurchaseData : AData
{
    public int ID;
    public string title = "";
    public string productID = "";
    public string priceInUSD = "";
    public bool isConsumable;
    /// <summary>
    /// The int is converted to a DataID. The class derives from AData directly, so it has to supply
    /// the key that single-ID rows inherit.
    /// </summary>
    public override DataID GetID() => ID;
}

public sealed class DailyBonusData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}

public sealed class NonCashShopData : ASingleIDData_Int
{
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public string tempTitle = "";
    public string tempDescription = "";
    public NonCashShopValueType valueType;
    public CurrencyType priceCurrencyType;
    public int price;
    public int displayCount;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int discountBadge;
    public string prefabResourceName = "";
}

public sealed class BoosterMoreData : AData
{
    /// <summary>
    /// Serves both as a reference to the booster and as this row's key, so a booster can have one
    /// row here at most.
    /// </summary>
    [Dependency(DataManager.Key.BoosterData)] public int boosterID;
    /// <summary>
    /// Neither offer has a NoneValue, so both columns are meant to name an existing offer; zero
    /// does not mark a missing one.
    /// </summary>
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID1;
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID2;
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public string tempTitle = "";
    public string tempDescription = "";
    public override DataID GetID() => boosterID;
}

public sealed class PrePlayBoosterMoreData : AData
{
    public PrePlayBoosterType prePlayBoosterType;
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID1;
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID2;
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
    public string tempTitle = "";
    public string tempDescription = "";
    /// <summary>
    /// The key is the enum value itself, as these boosters have no table of their own to take a
    /// number from.
    /// </summary>
    public override DataID GetID() => prePlayBoosterType;
}

public sealed class NotificationScheduleData : ASingleIDData_Int
{
    public bool release;
    public string channel = "";
    public NotificationTrigger triggerType;
    public ContentsOpenType contentsType;
    public NotificationTriggerParam paramType;
    public int[] paramValue1 = [];
    public int[] paramValue2 = [];
    /// <summary>
    /// On an array the mark applies to the entries: each one is the ID of a text, not the text
    /// itself.
    /// </summary>
    [StringDataID] public string[] titleIDs = [];
    [StringDataID] public string[] messageIDs = [];
}

public sealed class DisplayDifficultyData : ASingleIDData_Int
{
    public DisplayDifficultyType displayDifficultyType;
    public int starCount;
    public int rewardRate;
}

public sealed class ContentsOpenData : ASingleIDData_Int
{
    public ContentsOpenType contentsOpenType;
    public int openLevel;
    /// <summary>
    /// Zero means that this content opens without a tutorial.
    /// </summary>
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}

/// <summary>
/// Keyed by a string, unlike most rows, so a lookup needs the text of the version and not a number.
/// </summary>
public sealed class VersionData : ASingleIDData_String
{
    public int maxLevel;
    [Dependency(DataManager.Key.EpisodeData, NoneValue = 0)] public int maxEpisodeID;
}

public sealed class RewardVideoData : ASingleIDData_Int
{
    public RewardVideoType rewardVideoType;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int prob;
}

public sealed class BingoMissionDifficultyTableData : ASingleIDData_Int
{
    public MissionDifficultyType[] missionDifficultyTypes = [];
}

/// <summary>
/// One row spells out a run of difficulties in numbered slots. Code should read them through
/// Forward and Backward, which drop the empty slots, and not through the slots themselves.
/// </summary>
public sealed class DifficultySequenceTemplateData : ASingleIDData_Int
{
    public int targetTryCount;
    public int targetTryTypeID;
    public string sequenceDescription = "";
    public int clearDifficultyIndex;
    /// <summary>
    /// Declared before n1, yet Backward lists n1 first: with n1 = 4 and n2 = 6 it gives [4, 6].
    /// </summary>
    public int n2;
    public int n1;
    /// <summary>
    /// Zero marks an unused slot. With p1 = 3, p2 = 0, p3 = 5 and the rest zero, Forward gives [3,
    /// 5], so the value of p3 sits at index 1. An index into Forward matches a slot number only
    /// when no slot before it is zero.
    /// </summary>
    public int p1;
    public int p2;
    public int p3;
    public int p4;
    public int p5;
    public int p6;
    public int p7;
    public int p8;
    public int p9;
    public int p10;
    public int p11;
    public int p12;
    public int p13;
    public int p14;
    public int p15;
    public int p16;
    public int p17;
    public int p18;
    public int p19;
    public int p20;

    /// <summary>
    /// Filled on the first read of Forward or Backward and kept from then on, so a change to the
    /// slots after that read is not seen. Callers get the kept array itself and must not write into
    /// it. If all slots are zero, the result is an empty array, which is kept too, so callers have
    /// to check the length before they index.
    /// </summary>
    int[]? forward, backward;

    /// One difficulty for each try, without gaps.
    public int[] Forward => forward ??= [.. new[] { p1, p2, p3, p4, p5, p6, p7, p8, p9, p10, p11, p12, p13, p14, p15, p16, p17, p18, p19, p20 }.Where(static id => id != 0)];

    /// Harder than the first try.
    public int[] Backward => backward ??= [.. new[] { n1, n2 }.Where(static id => id != 0)];
}

public sealed class MultiPlayFakeUserData : ASingleIDData_Int
{
    public string nickName = "";
}

public sealed class ForestLeagueRewardData : ASingleIDData_Int
{
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public int topTierFlag;
}

public sealed class BadWordData : ASingleIDData_Int
{
    public string word = "";
}

public sealed class SignatureOfElementData : ASingleIDData_Int
{
    public int elementID;
    public int fileGroup;
    public int fileLevelID;
    /// <summary>
    /// Zero means that the element has no tutorial.
    /// </summary>
    [Dependency(DataManager.Key.TutorialData, NoneValue = 0)] public int tutorialID;
}

public sealed class WeekdayData : AData
{
    public DayType ID;
    [Dependency(DataManager.Key.GameRewardData)] public int hotTimeReward;
    /// <summary>
    /// Keyed by the day itself, so there is room for one row a day.
    /// </summary>
    public override DataID GetID() => ID;
}

public sealed class MissionTypeData : ASingleIDData_Int
{
    public MissionType missionType;
    public MissionAchieveMethod missionAchieveMethod;
    public MissionGroupType missionGroup;
    public int[] elementIDs = [];
    public string iconSpriteName = "";
}

public sealed class LoadingTipData : ASingleIDData_Int
{
    /// <summary>
    /// The three arrays are not tied by ArrayGroup, so their lengths are not declared to be equal.
    /// Code that reads them by a common index has to check each length.
    /// </summary>
    public string[] tipResources = [];
    public float[] tipDurations = [];
    public float[] tipDurationsWithInterstitial = [];
}

public sealed class InterstitialData : ASingleIDData_Int
{
    public InterstitialZone zone;
    public bool use;
}

public sealed class CountryTierData : ASingleIDData_Int
{
    public int tier;
    public string[] countries = [];
    public bool canShowInterstitialAds;
    public bool isTierForUnknownUser;
    public bool isFallbackTier;
    public int adsAppearLevel;
    public int adsInitialDelay;
    public int adsInterval;
}

public sealed class PonyRaceRewardData : ASingleIDData_Int
{
    public PonyRaceRewardType rewardType;
    public int value;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}

public sealed class NeverEndingParadeData : ASingleIDData_Int
{
    public GoodsIDType goodsIDType;
    /// <summary>
    /// Which table this number belongs to follows from goodsIDType, so neither can be changed
    /// without the other.
    /// </summary>
    public int goodsID;
    public TreasureBoxType boxType;
}

public sealed class ResourceThemeData : ASingleIDData_Int
{
    public string description = "";
}

public sealed class ResourceThemeEventData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.ResourceThemeData)] public int resourceThemeID;
    public TimeType timeType;
    /// <summary>
    /// The start and the end are kept as separate whole numbers. Code that needs a moment in time
    /// has to build it, and a month or day left at its default of zero is not accepted by DateTime.
    /// </summary>
    public int startYear;
    public int startMonth;
    public int startDay;
    public int startHour;
    public int endYear;
    public int endMonth;
    public int endDay;
    public int endHour;
}

public sealed class ContentsEventData : ASingleIDData_Int
{
    public SeasonType seasonType;
    public ContentsOpenType contentsType;
    public TimeType timeType;
    public bool use;
    public ContentEventType contentEventType;
    public int startYear;
    public int startMonth;
    public int startDay;
    public int startHour;
    public int endYear;
    public int endMonth;
    public int endDay;
    public int endHour;
    public int frameDealID;
    /// <summary>
    /// The rows of ContentsEventSequenceData are keyed by an ID and a sequence, so a single number
    /// like this one could name only a whole run of them, never one step.
    /// </summary>
    public int eventSequenceID;
    public AlertType alertType;
    public RewardBoxType rewardBoxType;
    public RewardBoxType unclaimedRewardBoxType;
    public PopupID mainPopupID;
    public PopupID guidePopupID;
    /// <summary>
    /// The sound IDs are plain strings. They lack the StringDataID mark of the titles and
    /// descriptions below, as they do not name texts.
    /// </summary>
    public string contentStartBellSoundID = "";
    public string movingIconStartSoundID = "";
    public string movingIconEndSoundID = "";
    public string middleRewardCompletedSoundID = "";
    public string finishedStateSoundID = "";
    [StringDataID] public string mainPopupTitleStrID = "";
    [StringDataID] public string mainPopupBaseDescStrID = "";
    [StringDataID] public string mainPopupBeforeCongratulationDescStrID = "";
    [StringDataID] public string mainPopupAfterCongratulationDescStrID = "";
    [StringDataID] public string mainPopupCompletedDescStrID = "";
    [StringDataID] public string guideStringID_Description3 = "";
    [StringDataID] public string guideStringID_Description4 = "";
}

public sealed class ElementPropertyForSkillData : ASingleIDData_Int
{
    public int skillGaugePoint;
}

public sealed class SkillData : ASingleIDData_Int
{
    public InGameSkillType inGameSkillType;
    public int gauge;
    public string description = "";
}

/// <summary>
/// One event run is spread over several rows with the same ID, one for each step.
/// </summary>
public sealed class ContentsEventSequenceData : AData
{
    public int ID;
    public int sequence;
    public int uiOrder;
    /// <summary>
    /// The mission and the final reward can be zero independently of each other, so a reader has to
    /// test each before looking it up.
    /// </summary>
    [Dependency(DataManager.Key.MissionData, NoneValue = 0)] public int missionID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int finalRewardID;
    /// <summary>
    /// ID 4 with sequences 1, 2 and 3 gives three distinct keys. The uiOrder is not part of the
    /// key, so it can be changed without affecting lookups.
    /// </summary>
    public override DataID GetID() => new DoubleID(ID, sequence);
}

public sealed class ContentsEventFrameDealData : AData
{
    public int ID;
    public int order;
    [Dependency(DataManager.Key.InAppPurchaseData, NoneValue = 0)] public int iapID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    /// <summary>
    /// The order is part of the key, so two deals with the same ID cannot share an order, and a new
    /// order means a new key.
    /// </summary>
    public override DataID GetID() => new DoubleID(ID, order);
}

public sealed class LevelCategoryStageLevelData : AData
{
    [Dependency(DataManager.Key.LevelCategoryData)] public int levelCategoryID;
    public int stage;
    public int level;
    public int[] targetTryCounts = [];
    /// <summary>
    /// Zero means a level without a skill; in the same way, a rewardID of zero below means a level
    /// without a reward.
    /// </summary>
    [Dependency(DataManager.Key.SkillData, NoneValue = 0)] public int skillID;
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public RewardBoxLevel rewardBoxLevel;
    /// <summary>
    /// All three parts are needed, in this order. The same level number can appear again under
    /// another stage or category and is a different row there.
    /// </summary>
    public override DataID GetID() => new TripleID(levelCategoryID, stage, level);
}

public sealed class LevelOverrideBySkillData : AData
{
    [Dependency(DataManager.Key.SkillData)] public int skillID;
    /// <summary>
    /// Entry 0 is for the first try, entry 1 for the second, and the last entry holds for all later
    /// tries as well.
    /// </summary>
    public int[] addMoves = [];
    /// <summary>
    /// Turns a try count that starts at 1 into an index and keeps it within the array. With [5, 3,
    /// 1], try 1 gives 5, try 3 gives 1, try 9 also gives 1, and a count of 0 gives 5. The empty
    /// array has to be handled first, since Math.Clamp throws when its upper bound, here -1, is
    /// below the lower.
    /// </summary>
    public int GetAddMove(int targetTryCount) => addMoves.Length == 0 ? 0 : addMoves[Math.Clamp(targetTryCount - 1, 0, addMoves.Length - 1)];
    /// <summary>
    /// The skill is the key, so each skill has one override at most.
    /// </summary>
    public override DataID GetID() => skillID;
}

public sealed class LevelCategoryData : ASingleIDData_Int
{
    public CurrencyType consumeCurrencyType;
    public bool applyContents;
    public bool useWinningStreak;
    public bool showAdsButton;
    public int[] addMoves = [];
}

public sealed class LevelCategoryAddMovesData : AData
{
    public int ID;
    public int targetTryCount;
    public int maxMoves;
    public int addMoves;
    /// <summary>
    /// Every field but addMoves is part of the key. ID 1, try count 2 and 30 moves lead to one
    /// value of addMoves; editing maxMoves makes it a row that is found under another key.
    /// </summary>
    public override DataID GetID() => new TripleID(ID, targetTryCount, maxMoves);
}

public sealed class RandomLevelListData : ASingleIDData_Int
{
    public int[] randomLevelList = [];
}

public sealed class ElementGoalData : ASingleIDData_Int
{
    [StringDataID] public string descriptionID = "";
    public int[] tutorialElementIDs = [];
}

public sealed class SkillGroupData : ASingleIDData_Int
{
    /// <summary>
    /// Each entry has to name an existing skill. An empty array is a group without skills.
    /// </summary>
    [Dependency(DataManager.Key.SkillData)] public int[] skillIDs = [];
}

public sealed class AllStarArenaTryCountData : AData
{
    public int tryCount;
    public int trophyCount;
    /// <summary>
    /// The try count is the key, so a count leads to a single trophyCount.
    /// </summary>
    public override DataID GetID() => tryCount;
}

/// <summary>
/// The key is the row's own ID, not the group and rank. To find the reward for a rank, code has to
/// search by those two fields.
/// </summary>
public sealed class AllStarArenaRewardData : ASingleIDData_Int
{
    public int groupID;
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public bool isTopTier;
}

public sealed class AllStarArenaRequiredData : ASingleIDData_Int
{
    public int fromLevel;
    public int requiredClearCount;
}

public sealed class LocalizationData : AData
{
    public LanguageID languageID;
    /// <summary>
    /// The platform and the translation service have a code column each, so the two codes of one
    /// language may differ.
    /// </summary>
    public string iosLangCode = "";
    public string deepLCode = "";
    public bool release;
    public override DataID GetID() => languageID;
}

public sealed class BingoMissionRewardData : AData
{
    public MissionDifficultyType difficulty;
    /// <summary>
    /// Entry i is the chance of the reward at entry i of rewardIDs. The specialEffectIndex array
    /// stands outside the group and is not declared to match their length.
    /// </summary>
    [ArrayGroup(1)] public int[] rewardChances = [];
    [ArrayGroup(1)] [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];
    public int[] specialEffectIndex = [];
    /// <summary>
    /// One row for each difficulty, with all its possible rewards in the arrays.
    /// </summary>
    public override DataID GetID() => difficulty;
}

public sealed class CountrySettingData : AData
{
    public string country = "";
    public PrivacyRegulationType privacyRegulationType;
    public int childAge;
    public bool useCountryRanking;
    public string localLanguageCountryName = "";
    /// <summary>
    /// The country text is the key, so it has to be given to a lookup as it is written in the
    /// table.
    /// </summary>
    public override DataID GetID() => country;
}

public sealed class AutoUIData : ASingleIDData_String
{
    public string user = "";
    public bool purchase;
    public int continueCount;
    public int setGold;
    public int addMoveCount;
    public bool playGrandCarnival;
    public bool resetGrandCarnival;
    public bool playAllStarArena;
    public int setPowerUpTerm;
    public string description = "";
}

public sealed class LevelMilestoneRewardData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
}

public sealed class EpisodeData : ASingleIDData_Int
{
    public int puzzleWidth;
    public int puzzleHeight;
    public int[] puzzleSequence = [];
    /// <summary>
    /// The row has three separate groups: orders with rewards, spawner groups with their top
    /// stages, and element groups with theirs. Within a group, entry i of one array belongs to
    /// entry i of the other, while lengths may differ from group to group.
    /// </summary>
    [ArrayGroup(1)] public int[] rewardOrders = [];
    [ArrayGroup(1)] [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];
    public int releaseLevel;
    [ArrayGroup(2)] public int[] spawnerGroupIDs = [];
    [ArrayGroup(2)] public int[] spawnerMaxStages = [];
    [ArrayGroup(3)] public int[] elementGroupIDs = [];
    [ArrayGroup(3)] public int[] elementMaxStages = [];
}

public sealed class BasicMissionData : ASingleIDData_Int
{
    public bool use;
    /// <summary>
    /// The window is given by weekday and hour, without a date, so it describes a place in any week
    /// and not one moment.
    /// </summary>
    public DayType startOfWeek;
    public int startHour;
    public DayType endOfWeek;
    public int endHour;
    public int missionCountWeight;
    public int moveCountWeight;
    public int sequenceID;
    [StringDataID] public string titleID = "";
    [StringDataID] public string rewardDescriptionID = "";
}

public sealed class BasicMissionSequenceData : AData
{
    public int ID;
    public int sequence;
    [Dependency(DataManager.Key.MissionData)] public int missionID;
    public BasicMissionBoxSpriteType boxSpriteType;
    public RewardBoxType rewardBoxType;
    /// <summary>
    /// The steps of one mission run share an ID and are told apart by sequence, so a sequence
    /// number can occur only once within a run.
    /// </summary>
    public override DataID GetID() => new DoubleID(ID, sequence);
}

public sealed class MergeSpawnerData : ASingleIDData_Int
{
    public int demandExp;
    /// <summary>
    /// Seconds with a fraction, while the cooldown of a MergeElementData row is in whole seconds.
    /// </summary>
    public float spawnCooltimeSecond;
    public int spawnCountForCooltimeStart;
    public int skipCoinCost;
    public int[] elementGroupIDArray = [];
}

public sealed class EpisodeMergeGoalData : AData
{
    public int episodeID;
    [Dependency(DataManager.Key.MergeElementData)] public int lockedGoalElementID;
    [Dependency(DataManager.Key.MergeElementData)] public int[] consumeElementIDs = [];
    /// <summary>
    /// Has the same shape as the key of MergeGoalRewardData, so one pair of episode and goal
    /// element finds both what a goal consumes and what it gives.
    /// </summary>
    public override DataID GetID() => new DoubleID(episodeID, lockedGoalElementID);
}

public sealed class MergeSpawnElementData : AData
{
    /// <summary>
    /// Names the spawner and is also the first part of the key. A spawner can thus have several
    /// rows, told apart by subID.
    /// </summary>
    [Dependency(DataManager.Key.MergeSpawnerData)] public int ID;
    public int subID;
    [Dependency(DataManager.Key.MergeElementData)] public int[] spawnElementIDArray = [];
    public override DataID GetID() => new DoubleID(ID, subID);
}

public sealed class MergeElementData : ASingleIDData_Int
{
    public int mergeExp;
    public int cooltimeSecond;
    public int skipCoinCost;
    public int sellCoinCost;
    /// <summary>
    /// Points back into this same table, and zero means that the element cannot be exchanged for
    /// another. Remove an element only after checking this column and the ID arrays below for rows
    /// that name it.
    /// </summary>
    [Dependency(DataManager.Key.MergeElementData, NoneValue = 0)] public int exchangeElementID;
    public bool ableToDiscard;
    public int size_X;
    public int size_Y;
    /// <summary>
    /// Entry i of both arrays together forms one offset: [1, 0] and [0, 1] stand for (1, 0) and (0,
    /// 1). Empty arrays add no offsets.
    /// </summary>
    [ArrayGroup(1)] public int[] additionalCoordOffsets_X = [];
    [ArrayGroup(1)] public int[] additionalCoordOffsets_Y = [];
    public bool canMove;
    public bool canStoreInventory;
    public int mergeElementScore;
    [Dependency(DataManager.Key.MergeElementData)] public int[] randomChangeElementIDs = [];
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int rewardID;
    public int[] removableLockIDs = [];
    [Dependency(DataManager.Key.MergeElementData)] public int[] randomGenerateElementIDs = [];
    /// <summary>
    /// Zero means that no spawner is obtained, just as a rewardID of zero above means no reward.
    /// </summary>
    [Dependency(DataManager.Key.MergeSpawnerData, NoneValue = 0)] public int obtainSpawnerID;
    public int subtractTimeSecond;
    public string imageName = "";
    public int clearExchangeCoinCost;
}

public sealed class MergeGoalRewardData : AData
{
    public int episodeID;
    [Dependency(DataManager.Key.MergeElementData)] public int lockedGoalElementID;
    /// <summary>
    /// The elements here and the rewards below are two independent lists. They point into different
    /// tables and share no group, so their lengths need not match.
    /// </summary>
    [Dependency(DataManager.Key.MergeElementData)] public int[] randomGenerateElementIDs = [];
    [Dependency(DataManager.Key.GameRewardData)] public int[] randomRewardIDs = [];
    public override DataID GetID() => new DoubleID(episodeID, lockedGoalElementID);
}

public sealed class CustomRewardData : ASingleIDData_Int
{
    public int level;
    public string version = "";
    /// <summary>
    /// One row can give several rewards, and each entry has to name an existing one.
    /// </summary>
    [Dependency(DataManager.Key.GameRewardData)] public int[] rewardIDs = [];
}

public sealed class DeepLGlossaryData : AData
{
    public string EN = "";
    public string DE = "";
    public string JA = "";
    public string FR = "";
    public string ES = "";
    public string IT = "";
    /// <summary>
    /// The English term is the key, so each term has one row, and the other languages are found
    /// through it. A language without a term keeps its empty string.
    /// </summary>
    public override DataID GetID() => EN;
}
