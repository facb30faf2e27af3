namespace Fernwick;

using Key = DataManager.Key;

/// <summary>Boosters, skills, rewards, and what things cost.</summary>
public static class RewardLookups
{
    public static BoosterData? GetBoosterData(this DataManager dataManager, int id) => dataManager.GetData<BoosterData>(id);

    public static BoosterMoreData? GetBoosterMoreData(this DataManager dataManager, int boosterID) =>
        dataManager.GetData<BoosterMoreData>(boosterID);

    public static PrePlayBoosterMoreData? GetPrePlayBoosterMoreData(this DataManager dataManager, PrePlayBoosterType type) =>
        dataManager.GetData<PrePlayBoosterMoreData>(type);

    public static SkillData? GetSkillData(this DataManager dataManager, int id) => dataManager.GetData<SkillData>(id);

    public static SkillGroupData? GetSkillGroupData(this DataManager dataManager, int id) =>
        dataManager.GetData<SkillGroupData>(id);

    public static ElementPropertyForSkillData? GetElementPropertyForSkillData(this DataManager dataManager, int elementID) =>
        dataManager.GetData<ElementPropertyForSkillData>(elementID);

    public static ElementGoalData? GetElementGoalData(this DataManager dataManager, int elementID) =>
        dataManager.GetData<ElementGoalData>(elementID);

    public static ContinueData? GetContinueData(this DataManager dataManager, int id) => dataManager.GetData<ContinueData>(id);

    public static ContinueData? FindContinueData(this DataManager dataManager, int continueCountID, int videoCountID) =>
        dataManager.FindData<ContinueData>(Key.ContinueData, row => row.continueCountID == continueCountID && row.videoCountID == videoCountID);

    public static WeekdayData? GetWeekdayData(this DataManager dataManager, DayType day) =>
        dataManager.GetData<WeekdayData>(day);

    // ---- winning streaks

    public static WinStreakData? GetWinStreakData(this DataManager dataManager, int id) => dataManager.GetData<WinStreakData>(id);

    public static List<WinStreakData> GetSortedWinStreakDataList(this DataManager dataManager) =>
        [.. dataManager.GetDatas<WinStreakData>().OrderBy(static row => row.streak)];

    /// <summary>Returns the best row that the streak has reached.</summary>
    public static WinStreakData? GetWinStreakDataByStreakCount(this DataManager dataManager, int streakCount) =>
        dataManager.GetSortedWinStreakDataList().FindLast(row => row.streak <= streakCount);

    /// <summary>Returns how many times a level counts if it begins with a winning streak of this length.</summary>
    public static int GetRewardRateOfStreak(this DataManager dataManager, int streakCount) =>
        dataManager.GetWinStreakDataByStreakCount(streakCount)?.rewardRate ?? 1;

    // ---- rewards

    public static GameRewardData? GetRewardData(this DataManager dataManager, int id) => dataManager.GetData<GameRewardData>(id);

    public static LevelMilestoneRewardData? GetLevelMilestoneRewardData(this DataManager dataManager, int level) =>
        dataManager.GetData<LevelMilestoneRewardData>(level);

    public static CustomRewardData? GetCustomRewardData(this DataManager dataManager, int id) =>
        dataManager.GetData<CustomRewardData>(id);
}
