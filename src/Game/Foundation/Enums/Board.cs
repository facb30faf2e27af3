namespace Fernwick;

/// <summary>Single bits: a set of colours is their sum.</summary>
[Flags]
public enum PieceColorType { None = 0, Red = 1, Green = 2, Blue = 4, Yellow = 8, Purple = 16, Orange = 32 }

/// <summary>Combinations have numbers from 1000 on.</summary>
public enum PowerUpType
{
    None = 0, Line = 1, Area = 2, Color = 3, Combination = 1000, Line_Line = 1001, Area_Line = 1002, Area_Area = 1003,
    Color_Line = 1004, Color_Area = 1005, Color_Color = 1006,
}

public enum LineDirType { None = 0, Horizontal = 1, Vertical = 2 }

public enum ElementType { None = 0, Base = 1, Cover = 2 }

public enum Cover2Type { None = 0, CanUse = 1, CanBe = 2 }

public enum CoverBaseElementViewType { None = 0, ViewOff = 1 }

public enum MatchHitType { None = 0, Normal = 1, Color = 2, Remote = 3 }

public enum PowerUpHitType { None = 0, Base = 1, Cover = 2, Both = 3 }

public enum GoalType { Count = 1, AllInView = 2 }

public enum GoalActionType { Instant = 1, Flying = 2, FlyingView = 3 }

public enum DieType
{
    Normal = 1, NeverDie = 2, DieAfterCompleteGoal = 101, DieAfterCompleteGenerate = 102, DieAfterAllGroupReadyDie = 201,
    DieAfterConnectedGroupReadyDie = 202, DisableAfterCompleteGoal = 301, DisableAfterCompleteGenerate = 302,
}

public enum GroupDieType { None = 0, All = 1, Connected = 2 }

public enum JumpType { None = 0, Up1 = 1 }

public enum StageRecoverType { None = 0, IncreaseForNonHit = 1, Rotate = 2 }

public enum ElementGenerateType { None = 0, Distance = 1, Random = 2, OffsetList = 3, Goal = 4 }

public enum ElementRandomGenerateType { None = -1, Real = 0, Goal = 1 }

public enum HitColorInfluenceGenerateType { None = 0, OnlyHitColor = 1, ExceptHitColor = 2 }

public enum CrushHitType { None = 0, PowerUpHit = 1, Die = 2 }

public enum CrushGenerateType { None = 0, Generate = 1, GenerateAndCrush = 2 }

public enum InGameSkillType { None = 0, Auto = 1, Manual = 2, ManualWithCoord = 3 }

public enum ElementFormCheckState { None = 0, Finished = 1, Invalidate = 2, InvalidateSingle = 3, WaitLanding = 4 }

public enum AlphabetID
{
    None = 0, A = 1, B = 2, C = 3, D = 4, E = 5, F = 6, G = 7, H = 8, I = 9, J = 10, K = 11, L = 12, M = 13, N = 14, O = 15,
    P = 16, Q = 17, R = 18, S = 19, T = 20, U = 21, V = 22, W = 23, X = 24, Y = 25, Z = 26,
}

public enum SpawnMinMaxOnScreenType { RootOnly = 0, OffspringOnly = 1, GuaranteedGoal = 2 }

/// <summary>Each side is a bit. A corner is the sum of its two sides.</summary>
[Flags]
public enum Direction
{
    None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8, TopLeft = 5, TopRight = 6, BottomLeft = 9, BottomRight = 10,
}

/// <summary>The eight neighbours as single bits.</summary>
[Flags]
public enum MaskedDirection
{
    None = 0, TopLeft = 1, Top = 2, TopRight = 4, Left = 8, Right = 16, BottomLeft = 32, Bottom = 64, BottomRight = 128,
}

public enum ENWSDirection { None = 0, East = 1, North = 2, West = 3, South = 4 }

public enum SeparatedSpriteFlag
{
    InnerCornerOnly = 0, OuterCornerOnly = 1, HorizontalOnly = 2, VerticalOnly = 3, HorizontalAndDiagonal = 4,
    VerticalAndDiagonal = 5, EmptyOutline = 6,
}

/// <summary>Direction in which a vector points, compared with another vector.</summary>
public enum VectorDirType
{
    None = 0, Same = 1, RightNear = 2, Right = 3, RightFar = 4, Opposite = 5, LeftFar = 6, Left = 7, LeftNear = 8,
}

public enum ProjectileType { None = 0, Missile = 1 }

public enum PieceColorRotationTargetType { None = 0, RandomPiece = 1, AllPiece = 2 }

/// <summary>The side on which falling elements leave a cell.</summary>
public enum BoardCellType { None = 0, Left = 1, Right = 2, Up = 4, Down = 8 }
