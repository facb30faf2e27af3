namespace Fernwick;

/// <summary>Collects everything that a level begins with.</summary>
public static class LevelStarts
{
    public static InGameLevelSubData_Brief? GetBriefData(int fileLevelGroupID, int fileLevel) =>
        LevelLoader.LoadBuildBriefData(fileLevelGroupID, fileLevel)?.briefData;

    /// <summary>Returns the difficulty of a level file, in whatever category it is played. Used by missions that ask for hard levels.</summary>
    public static DisplayDifficultyType GetDisplayDifficulty(int fileLevelGroupID, int fileLevel) =>
        DataManager.I.GetTryDifficultySequenceData(fileLevelGroupID, fileLevel)?.displayDifficultyType ?? DisplayDifficultyType.Normal;

    /// <summary>Returns the difficulty that the screens show: `Normal` if a hard level brings no bonus in this category.</summary>
    public static DisplayDifficultyType GetShownDifficulty(int levelCategoryID, int fileLevelGroupID, int fileLevel) =>
        DataManager.I.GetLevelDifficultyBonusRate(levelCategoryID, fileLevelGroupID, fileLevel) > 1
            ? GetDisplayDifficulty(fileLevelGroupID, fileLevel) : DisplayDifficultyType.Normal;

    /// <summary>Returns true if the player has won a hard level, and therefore knows the bonus for it.</summary>
    public static bool HasWonHardLevel(PlayerView player) => Enumerable.Range(1, Math.Max(0, player.Level - 1)).Any(level =>
        GetDisplayDifficulty(LevelFiles.GetFileLevelGroupIDWithReleaseCheck(player.LevelGroupID, level, false),
            LevelFiles.GetFileLevelWithReleaseCheck(player.LevelGroupID, level, false)) > DisplayDifficultyType.Normal);

    /// <summary>Returns the data to start a level, without the choices of the player.</summary>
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
        [.. DataManager.I.GetDatas<BoosterData>().Select(row => new BoosterInfo
        {
            ID = row.ID, count = Global.Player?.GetBoosterCount(row.ID) ?? 0,
            hasFree = Global.Player?.GetFreeBoosterCount(row.ID) > 0,
            hasTimeBased = Global.Player?.IsActivatedTimeBasedItem(BoosterIDs.BoosterIDToTimeBasedItemType(row.ID), utcTicks) is true,
        })];

    /// <summary>Returns the data to start the player's next main level straight after another one, with all power-ups that are free now. Null if
    /// there is no next level, or if the player can't pay for it.</summary>
    public static InGameStartInfo? MakeNextStartInfo() => Global.Player is { } player && !player.IsOverAllLevel()
        ? MakeNextStartInfo(LevelCategory.Main, player.LevelGroupID, player.Level) : null;

    /// <summary>Like `MakeNextStartInfo`, for the next round of the arena.</summary>
    public static InGameStartInfo? MakeNextRoundInfo()
    {
        if (Global.Player is not { AllStarArenaPlayData: { } run } player || run.IsFinished() || run.GetCurrLevelData() is not { } level
            || MakeNextStartInfo(LevelCategory.AllStarArena, LevelGroup.ReleaseMain, level.releaseLevel) is not { } info) return null;
        info.inGameSkillID = player.HasSkill(level.skillID) ? level.skillID : 0;
        SetRound(info, run);
        return info;
    }

    public static void SetRound(InGameStartInfo info, AllStarArenaPlayData run)
    {
        SetPlace(info, run);
        info.allStarArenaRound = run.currRound;
    }

    /// <summary>Like `MakeNextStartInfo`, for the next level of the carnival.</summary>
    public static InGameStartInfo? MakeNextWagonLevelInfo()
    {
        if (Global.Player is not { GrandCarnivalPlayData: { } run } || run.GetCurrLevelData() is not { } level
            || MakeNextStartInfo(LevelCategory.GrandCarnival, LevelGroup.ReleaseMain, level.releaseLevel) is not { } info) return null;
        info.inGameSkillID = level.skillID;
        SetPlace(info, run);
        return info;
    }

    static void SetPlace(InGameStartInfo info, ALevelCategoryPlayData run) =>
        (info.categoryStage, info.categoryLevel, info.levelCategoryUID) = (run.currStage, run.currLevel, run.UID);

    static InGameStartInfo? MakeNextStartInfo(int levelCategoryID, int releaseLevelGroupID, int releaseLevel)
    {
        var now = GameTimeManager.UtcNow.Ticks;
        var info = MakeStartInfo(levelCategoryID, releaseLevelGroupID, releaseLevel, now);
        info.prePlayBoosterInfos = MakeGivenPowerUps(now);
        return GetBriefData(info.fileLevelGroupID, info.fileLevelID) is not null
            && LevelCalls.CheckEntry(info.consumeCurrencyType, now) == ProtocolErrorCode.Success ? info : null;
    }

    /// <summary>Returns the power-ups that come into a level without being chosen, because they are free now.</summary>
    public static PrePlayBoosterInfo[] MakeGivenPowerUps(long utcTicks) =>
        Global.Player is { } player && player.IsOpenContents(ContentsOpenType.PrePlayBooster)
            ? [.. Enum.GetValues<PrePlayBoosterType>().Where(type => player.IsGiven(type, utcTicks))
                .Select(static type => new PrePlayBoosterInfo { boosterType = type, count = 1 })]
            : [];

    /// <summary>Like `MakeNextStartInfo`, for the first levels, which follow each other without the fair.
    /// Null for later levels, or if a reward waits there.</summary>
    public static InGameStartInfo? MakeDirectStartInfo() =>
        Global.Player is { } player && player.Level <= ConstDataManager.I.Data.maxLevelToRetryDirectly && !HasMilestoneReward(player)
            ? MakeNextStartInfo() : null;

    /// <summary>Returns the number of levels that are still to be won before the player first sees the fair.</summary>
    public static int CountBeforeFair(PlayerView player) => Math.Max(0, ConstDataManager.I.Data.maxLevelToRetryDirectly + 1 - player.Level);

    /// <summary>Returns true if the last level brings a reward that the player has not got yet.</summary>
    public static bool HasMilestoneReward(PlayerView player) =>
        player.LastRewardedLevelMilestone != player.Level - 1 && DataManager.I.GetLevelMilestoneRewardData(player.Level - 1) is not null;
}
