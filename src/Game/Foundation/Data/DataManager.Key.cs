namespace Fernwick;

public sealed partial class DataManager
{
    /// <summary>The tables. A key is also the name of the table's file and of its row class.
    /// A key without such a class only keeps its number from being used again.</summary>
    public enum Key
    {
        None = 0, StringData = 1, ConstData = 2, ConstDummyData = 3, ABTestData = 4, CheatData = 5, BoosterData = 6,
        MissionData = 7, GameRewardData = 8, ContinueData = 9, HeartRefillData = 10, WinStreakThresholdData = 11,
        HardWinStreakThresholdData = 12, LoseStreakThresholdData = 13, WinDegreeWeightData = 14, LoseDegreeWeightData = 15,
        AccessTimeDiffData = 16, StartDifficultyData = 17, GeneralDifficultyData = 18, TryDifficultyData = 19,
        PieceInitRateData = 20, PieceEarlySpawnChanceData = 21, PieceSpawnChanceData = 22, TryDifficultySequenceData = 23,
        WinStreakData = 24, ShopItemData = 25, InAppPurchaseData = 26, DailyBonusData = 27, NonCashShopData = 28,
        BoosterMoreData = 29, PrePlayBoosterMoreData = 30, NotificationScheduleData = 31, DisplayDifficultyData = 32,
        TutorialData = 33, ReleaseLevelData = 34, ContentsOpenData = 35, VersionData = 36, RewardVideoData = 37,
        BingoMissionDifficultyTableData = 38, DynamicDifficultyData = 39, DifficultySequenceTemplateData = 40,
        DynamicDifficultyChangeDegreeData = 41, MultiPlayFakeUserData = 42, ForestLeagueRewardData = 43, BadWordData = 44,
        SignatureOfElementData = 45, WeekdayData = 46, MissionTypeData = 47, LoadingTipData = 48,
        InterstitialData = 49, CountryTierData = 50, PonyRaceRewardData = 51, NeverEndingParadeData = 52, ResourceThemeData = 53,
        ResourceThemeEventData = 54, ContentsEventData = 55, ElementPropertyForSkillData = 56, SkillData = 57,
        ContentsEventSequenceData = 58, ContentsEventFrameDealData = 59, LevelCategoryStageLevelData = 60,
        LevelOverrideBySkillData = 61, TicketRefillData = 62, LevelCategoryData = 63, LevelCategoryAddMovesData = 64,
        RandomLevelListData = 65, ElementGoalData = 66, SkillGroupData = 67, AllStarArenaTryCountData = 68,
        AllStarArenaRewardData = 69, AllStarArenaRequiredData = 70,
        LocalizationData = 71, BingoMissionRewardData = 72,
        CountrySettingData = 73, AutoUIData = 74, LevelMilestoneRewardData = 75, EpisodeData = 76, BasicMissionData = 77,
        BasicMissionSequenceData = 78, MergeSpawnerData = 79, EpisodeMergeGoalData = 80, MergeSpawnElementData = 81,
        MergeElementData = 82, MergeGoalRewardData = 83, CustomRewardData = 84, DeepLGlossaryData = 85,
    }
}
