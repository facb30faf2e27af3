namespace Fernwick;

public enum LevelIDType { None = 0, File = 1, Release = 2 }

public enum DisplayDifficultyType { None = -1, Normal = 0, Hard = 1, VeryHard = 2 }

public enum DynamicDifficultyEndValueType { None = 0, BlockerScore = 1, Move = 2 }

public enum InGameFailType { None = 0, NormalFail = 1, GiveupFail = 2, SessionFail = 3, InvalidFail = 4 }

public enum ResultID { None = 0, Clear = 1, Fail = 2 }

public enum InGameState { None = 0, Ready = 1, Play = 2, Fail = 3, BonusTime = 4, ResultProcess = 5, End = 6 }

public enum InGameInputMode { None = 0, Normal = 1, Booster = 2, Edit = 3, Edit_Drag = 4 }

/// <summary>Locks of a board that is busy with something else than moving elements.
/// Locks with low values stop more than those with high ones.</summary>
public enum InGameLogicLockType
{
    None = 0, DisableForAfterCompleteGoal = 1, GeneratePowerUp = 2, Combination = 3, DoubleCCHit = 4, LongAnimation = 5,
    DieAction = 6, Generate = 7, Booster = 8, PrePlayBooster = 9, Skill = 10, FlyingSkillPoint = 11,

    /// <summary>Locks from this value on let elements fall.</summary>
    GenerateCover = 20,

    /// <summary>Locks from this value on don't stop the taps of players who have `impatientInput` on in the settings.</summary>
    Projectile = 30,

    /// <summary>Locks from this value on only delay taps, shuffles and the result. `FlyingGoal` does not even delay taps.</summary>
    WaitingPrePlayBooster = 40, WaitingSkill = 41, SkillGauge = 42, FlyingGoal = 43,
}

public enum ShowingBonusTimeState { Hide = 0, Showing = 1, ShowingWithSkippable = 2 }

public enum TutorialConditionType
{
    None = 0, InGamePlayStart = 1, Page = 2, Popup = 3, LobbyInputEnabled = 4, AfterStarProgression = 5, HotTimeAppear = 6,
    SingleQuestAppear = 7, BingoAppear = 8, InGamePlayStartNotMainLevelCategory = 9, GeneratePuzzlePiece = 10, ManyTapsOnSpawner = 11,
    ManyDraggedMerges = 12, ManyTapsOnThings = 13,
}

public enum TutorialCommonType { None = 0, SimpleButtonTextBox_MultiElement = 1 }

public enum AutoModeType
{
    None = 0, Single = 1, Multi = 2, Formal = 3, Range_TD_ID = 4, Range_TD_Index = 5, Range_TD_Multi = 6,
    Modified_Range_TD_ID = 7, Modified_Range_TD_Index = 8, Modified_Range_TD_Multi = 9,
}

/// <summary>Values are in parts of 10,000: `SD_5` is 5 percent.</summary>
public enum StartDifficultyType
{
    None = -1, SD_0 = 0, SD_5 = 500, SD_15 = 1500, SD_30 = 3000, SD_50 = 5000, SD_70 = 7000, SD_85 = 8500, SD_95 = 9500,
    SD_100 = 10000,
}

/// <summary>Values are in parts of 10,000: `GD_5` is 5 percent.</summary>
public enum GeneralDifficultyType
{
    None = -1, GD_0 = 0, GD_5 = 500, GD_15 = 1500, GD_30 = 3000, GD_50 = 5000, GD_70 = 7000, GD_85 = 8500, GD_95 = 9500,
    GD_100 = 10000,
}

public enum InGameLevelDataStatus { None = 0, Invalid = 1 }
