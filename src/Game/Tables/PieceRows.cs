namespace Fernwick;

/// <summary>A row that exists once for each number of colours.</summary>
public abstract class APieceCountData : AData
{
    public int ID;
    public int pieceCount;

    public override DataID GetID() => MakeID(ID, pieceCount);
    public static DoubleID MakeID(int id, int pieceCount) => new(id, pieceCount);

    /// <summary>Returns whether the colours in play have a chance above 0, and all others have none.</summary>
    protected bool AreChancesOfColors(params ReadOnlySpan<int> chances)
    {
        for (var i = 0; i < chances.Length; i++) if (chances[i] > 0 != i < Math.Clamp(pieceCount, 1, chances.Length)) return false;
        return true;
    }

    protected static int At(int index, params ReadOnlySpan<int> chances) => (uint)index < chances.Length ? chances[index] : 0;
}

/// <summary>Rates of the colours on the first board.</summary>
public sealed class PieceInitRateData : APieceCountData
{
    public int initRate1, initRate2, initRate3, initRate4, initRate5, initRate6;

    public int GetInitRateAt(int index) => At(index, initRate1, initRate2, initRate3, initRate4, initRate5, initRate6);
    public int GetInitRate(int pieceID) => GetInitRateAt(pieceID - 1);

    public override string CustomValidation(DataManager dataManager) =>
        AreChancesOfColors(initRate1, initRate2, initRate3, initRate4, initRate5, initRate6)
        ? "" : $"Invalid pieceCount. PieceInitRateData : {ID}, PieceCount : {pieceCount}";
}

/// <summary>Weights of the colours that fall during the first moves.</summary>
public sealed class PieceEarlySpawnChanceData : APieceCountData
{
    public int earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6;

    public int GetEarlySpawnChanceAt(int index) =>
        At(index, earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6);
    public int GetEarlySpawnChance(int pieceID) => GetEarlySpawnChanceAt(pieceID - 1);

    public override string CustomValidation(DataManager dataManager) =>
        AreChancesOfColors(earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6)
            ? "" : $"Invalid pieceCount. PieceEarlySpawnChanceData : {ID}, PieceCount : {pieceCount}";
}

/// <summary>Weights of the colours that fall after the first moves.</summary>
public sealed class PieceSpawnChanceData : APieceCountData
{
    public int spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6;

    public int GetSpawnChanceAt(int index) => At(index, spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6);
    public int GetSpawnChance(int pieceID) => GetSpawnChanceAt(pieceID - 1);

    public override string CustomValidation(DataManager dataManager) =>
        AreChancesOfColors(spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6)
        ? "" : $"Invalid pieceCount. PieceSpawnChanceData : {ID}, PieceCount : {pieceCount}";
}

/// <summary>Rates of the colours on the first board, and weights of those that fall during the first moves. No rule reads this table.</summary>
public sealed class StartDifficultyData : APieceCountData
{
    public int initPieceConnection;
    public int initRate1, initRate2, initRate3, initRate4, initRate5, initRate6;
    public int earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6;

    public int GetInitRateAt(int index) => At(index, initRate1, initRate2, initRate3, initRate4, initRate5, initRate6);
    public int GetInitRate(int pieceID) => GetInitRateAt(pieceID - 1);
    public int GetEarlySpawnChanceAt(int index) =>
        At(index, earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6);
    public int GetEarlySpawnChance(int pieceID) => GetEarlySpawnChanceAt(pieceID - 1);

    public override string CustomValidation(DataManager dataManager) =>
        AreChancesOfColors(initRate1, initRate2, initRate3, initRate4, initRate5, initRate6)
        && AreChancesOfColors(earlySpawnChance1, earlySpawnChance2, earlySpawnChance3, earlySpawnChance4, earlySpawnChance5, earlySpawnChance6)
            ? "" : $"Invalid pieceCount. StartDifficulty : {ID}, PieceCount : {pieceCount}";
}

/// <summary>Weights of the colours that fall after the first moves, and one more setting. No rule reads this table.</summary>
public sealed class GeneralDifficultyData : APieceCountData
{
    public int powerUpLineDirBlockerTarget;
    public int spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6;

    public int GetSpawnChanceAt(int index) => At(index, spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6);
    public int GetSpawnChance(int pieceID) => GetSpawnChanceAt(pieceID - 1);

    public override string CustomValidation(DataManager dataManager) =>
        AreChancesOfColors(spawnChance1, spawnChance2, spawnChance3, spawnChance4, spawnChance5, spawnChance6)
        ? "" : $"Invalid pieceCount. GeneralDifficulty : {ID}, PieceCount : {pieceCount}";
}
