namespace Fernwick;

/// <summary>Parameters for the start of a level. Their JSON is kept while the level runs, with the fields in this order.</summary>
public sealed partial class InGameStartInfo
{
    public const int LevelDefault = 1;

    public int levelCategoryID = LevelCategory.Main;

    // The price of this start. `isConsumed` is false if nothing was taken, for example while lives are unlimited.
    public CurrencyType consumeCurrencyType = CurrencyType.Life;
    public bool isConsumed = true;

    /// <summary>True if the level counts for missions and events.</summary>
    public bool applyContents = true;
    public bool useWinningStreak = true;
    public bool showAdsButton;

    // `release...`: the level as the player counts it. `file...`: the file of the level.
    public int releaseLevelGroupID;
    public int releaseLevel;
    public int fileLevelGroupID = LevelGroup.Default;
    public int fileLevelID = LevelDefault;

    public int categoryLevel;
    public int categoryStage;
    public int allStarArenaRound;
    public uint levelCategoryUID;

    /// <summary>False in tests and most automatic play: then nothing is paid, won or saved.</summary>
    public bool saveResult;
    public bool spawnAlphabet;

    public int tryDifficultyID;
    public int tryDifficultyIndex;

    /// <summary>Number of this try, from 1 on.</summary>
    public int tryCount = 1;

    public BoosterInfo[]? boosterInfos;
    public PrePlayBoosterInfo[]? prePlayBoosterInfos;
    public int winStreakDataID;
    public PrePlayBoosterInfo[]? winStreakPrePlayBoosterInfos;
    public TimeBasedItemType[]? activatedTimeBasedTypes;

    // Automatic play: a program in the game plays the level.
    public bool autoPlayMode;
    public string autoPlaySprint = "";
    public string autoPlayMemo = "";
    public int autoPlayCount = 100;
    public string? autoRepeatPath;
    public string? autoPlayerPath;
    public int autoPlayMachineNumber;

    /// <summary>True if a program outside the game plays: the board moves fast, and no lessons are shown.</summary>
    public bool agentMode;

    /// <summary>True to combine the two strongest power-ups of a group. Otherwise the tapped one combines with the strongest other one.</summary>
    public bool combination2;

    /// <summary>True if the player can tap while pieces still fall.</summary>
    public bool impatientInput;

    /// <summary>True if this level opened by itself when the game was started, and nobody has played it yet: leaving it costs nothing.</summary>
    public bool beganByItself;

    /// <summary>True for levels of the game's own course, false for those that developers start.</summary>
    public bool formalPlay;
    public AutoModeType autoModeType;

    /// <summary>If this is not 0, it replaces `tryDifficultyID`.</summary>
    public int dynamicDifficultyID;
    public int dynamicDifficultyStepSize = 1;
    public long enterInGameTicks;
    public int inGameSkillID;

    /// <summary>True if a developer tries this level out. Not saved: an interrupted test does not go on.</summary>
    public bool IsForTest { get; set; }

    /// <summary>Level number on the screens: the round of the arena, the level within a carnival wagon, or the player's level.
    /// Without any of them, the number of the file.</summary>
    public int ShownLevel =>
        allStarArenaRound > 0 ? allStarArenaRound : categoryLevel > 0 ? categoryLevel : releaseLevel > 0 ? releaseLevel : fileLevelID;

    /// <summary>Title of the level, such as "Level 12", or "Round 3" in the arena. At the carnival it names the wagon, too.</summary>
    public string Title => levelCategoryID == LevelCategory.GrandCarnival
        ? StringDataManager.I.GetString("carnival.title_level", categoryStage, categoryLevel)
        : StringDataManager.I.GetString(allStarArenaRound > 0 ? "common.title_round" : "common.title_level", ShownLevel);

    /// <summary>Level number within the category; in the arena the round.</summary>
    public int LevelOfCategory => levelCategoryID == LevelCategory.AllStarArena ? allStarArenaRound : categoryLevel;

    /// <summary>True if this start was only free because lives or tickets are unlimited for a while.
    /// False for levels that begin with a lesson: they are always free.</summary>
    public bool IsUnlimited => !isConsumed && LevelPrice.IsConsumeCurrency(levelCategoryID, releaseLevel > 0, releaseLevelGroupID, releaseLevel);

    public BoosterInfo? GetBoosterInfo(int ID) => boosterInfos is null ? null : Array.Find(boosterInfos, booster => booster.ID == ID);
    public int GetBoosterCount(int ID) => GetBoosterInfo(ID)?.count ?? 0;
    public int GetPrePlayBoosterCount(PrePlayBoosterType boosterType) =>
        prePlayBoosterInfos?.Sum(booster => booster.boosterType == boosterType ? booster.count : 0) ?? 0;

    /// <summary>Returns a copy for another start. It isn't marked as a test: `Restart` does that if the same test goes on.</summary>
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

    /// <summary>Returns whether a level that has waited is still the one that the player has to win next.</summary>
    public bool IsStillNext(PlayerRecord record) => levelCategoryID switch
    {
        LevelCategory.GrandCarnival => IsNextIn(record.grandCarnivalPlayData),
        LevelCategory.AllStarArena => IsNextIn(record.allStarArenaPlayData) && !record.IsAllStarArenaTimeFinished(),
        _ => releaseLevel == record.level,
    };

    bool IsNextIn(ALevelCategoryPlayData? run) => run?.UID == levelCategoryUID
        && (run.currStage, run.currLevel, run.GetCurrLevelData()?.releaseLevel) == (categoryStage, categoryLevel, releaseLevel);
}
