namespace Fernwick;

/// <summary>Constants of play and presentation that designers tune, authored in content/Misc/BoardConstants.xml.</summary>
public sealed class BoardConstants
{
    // ---- the board

    /// <summary>Seconds before the lesson of a level begins, once no popup is open.</summary>
    public float inGameTutorialDelay = 1;

    /// <summary>Distance between the hidden rows above the board, from which pieces fall.</summary>
    public float spawnCellGap = 0.2f;
    public FrameCellData[] frameCellDatas = [];

    // ---- spawning in levels without a difficulty, in parts of 10,000

    public int defaultInitPieceConnectionPermyriad = 5000;
    public int defaultPowerUpLineDirBlockerTargetPermyriad = 5000;
    public int defaultConsecutivePieceSpawnProbability = 5000;
    public int defaultConsecutivePieceSpawnProbabilityToBoard = 5000;

    // ---- falling

    public float elementFallPreDelay = 0.2f;
    public float elementFallPreDelayForGeneratePowerUp = 0.05f;
    public float elementFallingSpeedMin;
    public float elementFallingAccel = 10;
    public float elementFallingUpperElapsedTimeWeight = 0.5f;

    // ---- power-ups

    public PowerUpData[] powerUpDatas = [];

    // ---- goals and results

    /// <summary>Factors for the difficulty of blockers, in parts of 10,000:
    /// the first for levels with one colour, the next for two colours, and so on.</summary>
    public int[] blockerScorePieceColorPermyriadWeights = [4000, 5500, 7500, 10000, 12500, 15000];

    // Seconds of the three steps before the bonus time: until its logo appears, then until the board can be touched again, then until the bonus
    // begins.
    public float uiBonusTimeSeqDelay = 0.1f;
    public float uiBonusTimeSeqShow = 0.5f;
    public float uiBonusTimeSeqSkippable = 0.6f;

    // ---- the merge board

    /// <summary>Ratio of a cell's width and height. `mergeBoardCellHeight` is its height.</summary>
    public Size mergeBoardCellSize = new(4, 3);
    public float mergeBoardCellHeight = 1;
    public int mergeShipElementID;
    public int mergePuzzleElementID;

    /// <summary>ID of the element with energy that each new day brings to the island.</summary>
    public int mergeMorningElementID;

    // Seconds without a touch until the merge board gives a hint. The first is for a hint to two elements that merge, the second for a spawner, the
    // third for the inventory.
    public float mergeInputWaitDuration = 5;
    public float spawnInputWaitDuration = 5;
    public float mergeInventoryInsertWaitDuration = 5;

    // ---- objects of each kind that are created before a level begins

    public int objPoolCount_Piece = 30;
    public int objPoolCount_PowerUp_Line = 25;
    public int objPoolCount_PowerUp_Area = 50;
    public int objPoolCount_PowerUp_Color = 2;
    public int objPoolCount_Spawn = 10;
    public int objPoolCount_Color_Beam = 80;
    public int objPoolCount_BonusTimeEffect = 30;

    public float GetElementFallingSpeed(float elapsedTime) => elementFallingSpeedMin + elementFallingAccel * elapsedTime;

    /// <summary>Returns the index of the frame picture for a quarter cell with these neighbours; -1 if it needs none.</summary>
    public int GetFrameCellDataIndex(int c, int l, int r, int b, int t, int lb, int lt, int rb, int rt) =>
        Array.IndexOf(frameCellDatas, new FrameCellData(c, l, r, b, t, lb, lt, rb, rt));

    /// <summary>Number of pieces that make a power-up of this type.</summary>
    public readonly record struct PowerUpData(PowerUpType type, int requirePieceCount);

    public readonly record struct Size(int x, int y);

    /// <summary>1: there is a cell, 0: there is none, -1: it doesn't matter.</summary>
    public readonly record struct FrameCellData(int c, int l, int r, int b, int t, int lb, int lt, int rb, int rt);
}
