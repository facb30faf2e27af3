namespace Fernwick;

/// Everything that one start of a level needs to know. Its JSON is kept while the level runs, with the fields in this order.
public sealed partial class InGameStartInfo
{
    public const int LEVEL_DEFAULT = 1;

    public int levelCategoryID = LevelCategory.MAIN;

    // The price of the start: what it costs, later what was taken.
    public CurrencyType consumeCurrencyType = CurrencyType.Life;
    public bool isConsumed = true;

    /// Whether missions and events count this level.
    public bool applyContents = true;
    public bool useWinningStreak = true;
    public bool showAdsButton;

    // The level as the player counts it, and its file.
    public int releaseLevelGroupID;
    public int releaseLevel;
    public int fileLevelGroupID = LevelGroup.DEFAULT;
    public int fileLevelID = LEVEL_DEFAULT;

    public int categoryLevel;
    public int categoryStage;
    public int allStarArenaRound;
    public uint levelCategoryUID;

    /// Off in tests and unattended play: nothing is taken, given or recorded.
    public bool saveResult;
    public bool spawnAlphabet;

    public int tryDifficultyID;
    public int tryDifficultyIndex;

    /// One more than the losses in a row before.
    public int tryCount = 1;

    public BoosterInfo[]? boosterInfos;
    public PrePlayBoosterInfo[]? prePlayBoosterInfos;
    public int winStreakDataID;
    public PrePlayBoosterInfo[]? winStreakPrePlayBoosterInfos;
    public TimeBasedItemType[]? activatedTimeBasedTypes;

    // Unattended play.
    public bool autoPlayMode;
    public string autoPlaySprint = "";
    public string autoPlayMemo = "";
    public int autoPlayCount = 100;
    public string? autoRepeatPath;
    public string? autoPlayerPath;
    public int autoPlayMachineNumber;

    /// Somebody outside of the game plays: rules run fast.
    public bool agentMode;

    /// Combinations of power-ups go by how many there are.
    public bool combination2;

    /// Taps count while pieces still fall.
    public bool impatientInput;

    /// The start of the game leads into it, and nobody has played it yet: leaving costs nothing.
    public bool beganByItself;

    /// A level of the regular course of the game.
    public bool formalPlay;
    public AutoModeType autoModeType;

    /// Replaces tryDifficultyID where it is not 0.
    public int dynamicDifficultyID;
    public int dynamicDifficultyStepSize = 1;
    public long enterInGameTicks;
    public int inGameSkillID;

    /// Not stored: a test that was interrupted is over.
    public bool IsForTest { get; set; }

    /// The number that screens show: that of a round or within a stage, else that in the order of play, or that of its file.
    public int ShownLevel =>
        allStarArenaRound > 0 ? allStarArenaRound : categoryLevel > 0 ? categoryLevel : releaseLevel > 0 ? releaseLevel : fileLevelID;

    /// In the arena, levels are rounds; those of the carnival name their wagon.
    public string Title => levelCategoryID == LevelCategory.GRANDCARNIVAL
        ? StringDataManager.I.GetString("carnival.title_level", categoryStage, categoryLevel)
        : StringDataManager.I.GetString(allStarArenaRound > 0 ? "common.title_round" : "common.title_level", ShownLevel);

    /// The number within the category: in the arena that of the round.
    public int LevelOfCategory => levelCategoryID == LevelCategory.ALLSTARARENA ? allStarArenaRound : categoryLevel;

    /// It would have had its price, but lives or tickets are unlimited for a while. Levels with a lesson never have one.
    public bool IsUnlimited => !isConsumed && LevelPrice.IsConsumeCurrency(levelCategoryID, releaseLevel > 0, releaseLevelGroupID, releaseLevel);

    public BoosterInfo? GetBoosterInfo(int ID) => boosterInfos is null ? null : Array.Find(boosterInfos, booster => booster.ID == ID);
    public int GetBoosterCount(int ID) => GetBoosterInfo(ID)?.count ?? 0;
    public int GetPrePlayBoosterCount(PrePlayBoosterType boosterType) =>
        prePlayBoosterInfos?.Sum(booster => booster.boosterType == boosterType ? booster.count : 0) ?? 0;

    /// A start of its own: never a test, and back at the usual step of difficulty.
    public InGameStartInfo Clone()
    {
        var clone = (InGameStartInfo)MemberwiseClone();
        clone.boosterInfos = boosterInfos?.Select(booster => booster.Clone()).ToArray();
        clone.prePlayBoosterInfos = prePlayBoosterInfos?.Select(booster => booster.Clone()).ToArray();
        clone.winStreakPrePlayBoosterInfos = winStreakPrePlayBoosterInfos?.Select(booster => booster.Clone()).ToArray();
        clone.activatedTimeBasedTypes = activatedTimeBasedTypes?.ToArray();
        clone.dynamicDifficultyStepSize = 1;
        clone.IsForTest = false;
        return clone;
    }

    /// Whether it is still the one to be won next, for a level that has waited.
    public bool IsStillNext(PlayerRecord record) => levelCategoryID switch
    {
        LevelCategory.GRANDCARNIVAL => IsNextIn(record.grandCarnivalPlayData),
        LevelCategory.ALLSTARARENA => IsNextIn(record.allStarArenaPlayData) && !record.IsAllStarArenaTimeFinished(),
        _ => releaseLevel == record.level,
    };

    bool IsNextIn(ALevelCategoryPlayData? run) => run?.UID == levelCategoryUID
        && (run.currStage, run.currLevel, run.GetCurrLevelData()?.releaseLevel) == (categoryStage, categoryLevel, releaseLevel);
}
