namespace Fernwick;

public enum RefreshMissionType { None = 0, Free = 1, Paid = 2, Cheat = 3 }

public enum MissionDifficultyType { None = 0, Easy = 1, Normal = 2, Hard = 3 }

public enum MissionContentsType
{
    None = 0, Basic = 1, Daily = 2, Bingo = 3, PieceDay = 4, PowerUpDay = 5, ContentEvent = 6, BasicMissionPiece = 7,
    BasicMissionLine = 8,
}

public enum MissionAchieveMethod
{
    None = 0, DestroyElement = 1, GeneratePowerUp = 2, Misc = 3, Word = 4, DestroyElementByPowerUp = 5,
}

/// <summary>Values for pieces and power-ups equal their element IDs. PowerUp_Color_Red to PowerUp_Color_Yellow are the IDs plus 100, the By_PowerUp
/// values the IDs plus 200. Piece, Blocker, PowerUp and PowerUp_Combi stand for all elements of their kind.</summary>
public enum MissionType
{
    None = 0, Piece_Red = 1, Piece_Green = 2, Piece_Blue = 3, Piece_Yellow = 4, Piece = 11, Blocker = 12, PowerUp_Line = 101, PowerUp_Area = 111,
    PowerUp_Color = 121, PowerUp_Combi_Line_Line = 131, PowerUp_Combi_Area_Line = 141, PowerUp_Combi_Area_Area = 151,
    PowerUp_Combi_Color_Line = 161, PowerUp_Combi_Color_Area = 171, PowerUp_Combi_Color_Color = 181, PowerUp_Color_Red = 221,
    PowerUp_Color_Green = 222, PowerUp_Color_Blue = 223, PowerUp_Color_Yellow = 224, PowerUp_Line_By_PowerUp = 301,
    PowerUp_Area_By_PowerUp = 311, PowerUp_Color_By_PowerUp = 321, PowerUp = 401, PowerUp_Combi = 411, SaveMoveCount = 1001,
    ClearLevelAtFirstTry = 1002, ClearLevelContinuously = 1003, ClearLevelNormal = 1004, ClearLevelHard = 1005, ClearLevelSuperHard = 1006,
    WeeklyWords = 10001,
}

public enum BingoLineType { None = 0, Horizontal = 1, Vertical = 2, Diagonal_LB_RT = 3, Diagonal_LT_RB = 4 }

public enum BasicMissionBoxSpriteType { None = 0, PinkBox = 1, PurpleBox = 2 }

public enum MissionListType { None = 0, Normal = 1, Daily = 2, Bingo = 3 }

public enum MissionGroupType { None = 0, Piece = 1, Powerup = 2, Combo = 3, Word = 4, Etc = 5 }
