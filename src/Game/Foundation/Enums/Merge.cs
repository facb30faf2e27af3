namespace Fernwick;

public enum MergeElementDisposeType { None = 0, Discard = 1, Sell = 2, Exchange = 3, SkipCooltime = 4 }

public enum MergeBoardCellUnlockByType { None = 0, ByMerged = 1, BySideUnlockedCell = 2 }

public enum MergeActionType
{
    None = 0, Move = 1, ObtainSpawner = 2, Merge = 3, SpawnerGetExp = 4, Consume = 5, UnlockMergeCover = 6, UnlockSideCover = 7,
    Generate = 8, Change = 9, Reward = 10, SubtractTime = 11, GetPuzzlePiece = 12, GeneratePuzzlePiece = 13, Swap = 14,
    GenerateOnSiteDie = 1001, RewardOnSiteDie = 1002, RewardOnIslandReady = 1003, Discard = 2001, Sell = 2002, Exchange = 2003,
    SkipCooltime = 2004, SkipSpawnerCooltime = 2005,
}

public enum MergeRecommendType { None = 0, Merge = 1, Spawn = 2, Inventory = 3 }

public enum MergeBoardElementType { None = 0, Base = 1, Cover = 2 }

/// <summary>Each lock is a bit, so that an element can have several.</summary>
public enum MergeElementLockType { None = 0, Dirty = 1, Test2 = 2, Test4 = 4, Test8 = 8, Test16 = 16 }

public enum MergeInputMode { None = 0, Normal = 1, Edit = 2 }
