namespace Fernwick;

/// What a level begins with.
public static class LevelStarts
{
    public static InGameLevelSubData_Brief? GetBriefData(int fileLevelGroupID, int fileLevel) =>
        LevelLoader.LoadBuildBriefData(fileLevelGroupID, fileLevel)?.briefData;

    /// Wherever it is played: missions that want a hard level count it there, too.
    public static DisplayDifficultyType GetDisplayDifficulty(int fileLevelGroupID, int fileLevel) =>
        DataManager.I.GetTryDifficultySequenceData(fileLevelGroupID, fileLevel)?.displayDifficultyType ?? DisplayDifficultyType.Normal;

    /// What the screens around a level say of it: nothing where a hard one brings no more than others.
    public static DisplayDifficultyType GetNamedDifficulty(int levelCategoryID, DisplayDifficultyType difficulty) =>
        DataManager.I.GetLevelDifficultyBonusRate(levelCategoryID, difficulty) > 1 ? difficulty : DisplayDifficultyType.Normal;

    /// Once such a level is behind the player, he knows what it brings.
    public static bool HasWonHardLevel(PlayerView player) => Enumerable.Range(1, Math.Max(0, player.Level - 1)).Any(level =>
        GetDisplayDifficulty(LevelFiles.GetFileLevelGroupIDWithReleaseCheck(player.LevelGroupID, level, false),
            LevelFiles.GetFileLevelWithReleaseCheck(player.LevelGroupID, level, false)) > DisplayDifficultyType.Normal);

    /// Everything but the player's choices.
    public static InGameStartInfo MakeStartInfo(int levelCategoryID, int releaseLevelGroupID, int releaseLevel, long utcTicks)
    {
        var category = DataManager.I.GetLevelCategoryData(levelCategoryID) ?? new();
        return new()
        {
            levelCategoryID = levelCategoryID, consumeCurrencyType = category.consumeCurrencyType, applyContents = category.applyContents,
            useWinningStreak = category.useWinningStreak, showAdsButton = category.showAdsButton,
            releaseLevelGroupID = releaseLevelGroupID, releaseLevel = releaseLevel,
            fileLevelGroupID = LevelFiles.GetFileLevelGroupIDWithReleaseCheck(releaseLevelGroupID, releaseLevel, true),
            fileLevelID = LevelFiles.GetFileLevelWithReleaseCheck(releaseLevelGroupID, releaseLevel, true),
            tryCount = (Global.Player?.GetUserPlayData(levelCategoryID).loseStreakCount ?? 0) + 1,
            boosterInfos = MakeBoosterInfoList(utcTicks), activatedTimeBasedTypes = ActiveItems(utcTicks), enterInGameTicks = utcTicks,
            formalPlay = true, saveResult = true, impatientInput = Global.Notes?.impatientInput ?? true,
        };
    }

    public static TimeBasedItemType[] ActiveItems(long utcTicks) =>
        [.. Enum.GetValues<TimeBasedItemType>().Where(type => Global.Player?.IsActivatedTimeBasedItem(type, utcTicks) is true)];

    public static BoosterInfo[] MakeBoosterInfoList(long utcTicks) =>
        [.. DataManager.I.GetDatas<BoosterData>(DataManager.Key.BoosterData).Select(row => new BoosterInfo
        {
            ID = row.ID, count = Global.Player?.GetBoosterCount(row.ID) ?? 0,
            hasFree = Global.Player?.GetFreeBoosterCount(row.ID) > 0,
            hasTimeBased = Global.Player?.IsActivatedTimeBasedItem(BoosterIDs.BoosterIDToTimeBasedItemType(row.ID), utcTicks) is true,
        })];

    /// The player's current level, straight after another one, with what was given for it. None when there is no further one, or when it can't be
    /// paid.
    public static InGameStartInfo? MakeNextStartInfo() => Global.Player is { } player && !player.IsOverAllLevel()
        ? MakeNextStartInfo(player, LevelCategory.MAIN, player.LevelGroupID, player.Level) : null;

    /// The same for the arena.
    public static InGameStartInfo? MakeNextRoundInfo()
    {
        if (Global.Player is not { AllStarArenaPlayData: { } run } player || run.IsFinished() || run.GetCurrLevelData() is not { } level
            || MakeNextStartInfo(player, LevelCategory.ALLSTARARENA, LevelGroup.RELEASE_MAIN, level.releaseLevel) is not { } info) return null;
        info.inGameSkillID = player.HasSkill(level.skillID) ? level.skillID : 0;
        SetRound(info, run);
        return info;
    }

    public static void SetRound(InGameStartInfo info, AllStarArenaPlayData run)
    {
        SetPlace(info, run);
        info.allStarArenaRound = run.currRound;
    }

    /// The same for the carnival.
    public static InGameStartInfo? MakeNextWagonLevelInfo()
    {
        if (Global.Player is not { GrandCarnivalPlayData: { } run } player || run.GetCurrLevelData() is not { } level
            || MakeNextStartInfo(player, LevelCategory.GRANDCARNIVAL, LevelGroup.RELEASE_MAIN, level.releaseLevel) is not { } info) return null;
        info.inGameSkillID = level.skillID;
        SetPlace(info, run);
        return info;
    }

    static void SetPlace(InGameStartInfo info, ALevelCategoryPlayData run) =>
        (info.categoryStage, info.categoryLevel, info.levelCategoryUID) = (run.currStage, run.currLevel, run.UID);

    static InGameStartInfo? MakeNextStartInfo(PlayerView player, int levelCategoryID, int releaseLevelGroupID, int releaseLevel)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        var info = MakeStartInfo(levelCategoryID, releaseLevelGroupID, releaseLevel, now);
        if (player.IsOpenContents(ContentsOpenType.PrePlayBooster))
            info.prePlayBoosterInfos = [.. Enum.GetValues<PrePlayBoosterType>().Where(type => player.IsGiven(type, now))
                .Select(static type => new PrePlayBoosterInfo { boosterType = type, count = 1 })];
        return GetBriefData(info.fileLevelGroupID, info.fileLevelID) is not null
            && LevelCalls.CheckEntry(info.consumeCurrencyType, now) == ProtocolErrorCode.Success ? info : null;
    }

    /// The same for new players, who go from level to level. None when something waits for them in the fair, too.
    public static InGameStartInfo? MakeDirectStartInfo() =>
        Global.Player is { } player && player.Level <= ConstDataManager.I.Data.maxLevelToRetryDirectly && !HasMilestoneReward(player)
            ? MakeNextStartInfo() : null;

    /// Levels that are still to be won before the player first sees the fair.
    public static int CountBeforeFair(PlayerView player) => Math.Max(0, ConstDataManager.I.Data.maxLevelToRetryDirectly + 1 - player.Level);

    /// Whether the last level brings something extra that the player has not got yet.
    public static bool HasMilestoneReward(PlayerView player) =>
        player.LastRewardedLevelMilestone != player.Level - 1 && DataManager.I.GetLevelMilestoneRewardData(player.Level - 1) is not null;
}
