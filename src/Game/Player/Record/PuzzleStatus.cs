namespace Fernwick;

public enum PuzzleStatus { None = 0, Invalid = 1, ComingSoon = 2, Lock = 3, InProgress = 4, Clear = 5 }
