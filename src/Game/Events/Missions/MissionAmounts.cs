namespace Fernwick;

/// <summary>Factors by which the amounts of a level count for missions.</summary>
public sealed class MissionRates(EndedLevel level)
{
    public readonly DisplayDifficultyType displayDifficultyType =
        DataManager.I.GetTryDifficultySequenceData(level.Played.fileLevelGroupID, level.Played.fileLevel)?.displayDifficultyType
            ?? DisplayDifficultyType.Normal;

    // Only the fair tasks change these: they have a factor of their own, and count the moves that are left.
    public int missionCountMultiply = 1, weightedRemainingMoveCount;

    public int GetPreMultiply() => missionCountMultiply;
    public int GetPostMultiply() => level.RewardRate * level.DifficultyRate;
    public int GetAdd() => weightedRemainingMoveCount;
}

/// <summary>Amounts of a level for missions: how often each thing was done, and how much that counts (`_weighted`). An amount counts for one mission:
/// only if it finishes that mission, the next one may count it too (a win never does).</summary>
public class MissionAmounts
{
    public bool markedAsContinuouslyClear;
    public int remainingMoveCount, clearCountAtFirstTry, clearCount;
    public int remainingMoveCount_weighted, clearCountAtFirstTry_weighted, clearCount_weighted;
    public readonly Dictionary<int, int> destroyedElementDict = [], destroyedElementByPowerUpDict = [], generatedPowerUpDict = [];
    public readonly Dictionary<int, int> destroyedElementDict_weighted = [], destroyedElementByPowerUpDict_weighted = [],
        generatedPowerUpDict_weighted = [];

    protected MissionRates Rates { get; }

    public MissionAmounts(MissionRates rates, PlayedLevel level)
    {
        Rates = rates;
        (clearCount, clearCount_weighted) = (1, WeighClear());
        (clearCountAtFirstTry, clearCountAtFirstTry_weighted) = (1, clearCount_weighted);
        remainingMoveCount = level.remainingMoveCount;
        remainingMoveCount_weighted = WeighMoves(remainingMoveCount);
        Fill(destroyedElementDict, destroyedElementDict_weighted, level.destroyedElementIDs, level.destroyedElementCounts);
        Fill(destroyedElementByPowerUpDict, destroyedElementByPowerUpDict_weighted, level.destroyedElementByPowerUpIDs,
            level.destroyedElementByPowerUpCounts);
        Fill(generatedPowerUpDict, generatedPowerUpDict_weighted, level.generatedPowerUpIDs, level.generatedPowerUpCounts);
    }

    void Fill(Dictionary<int, int> counts, Dictionary<int, int> weighted, int[]? ids, int[]? idCounts)
    {
        for (var i = 0; i < Math.Min(ids?.Length ?? 0, idCounts?.Length ?? 0); i++) Set(counts, weighted, ids![i], idCounts![i]);
    }

    protected void Set(Dictionary<int, int> counts, Dictionary<int, int> weighted, int id, int count)
    {
        counts[id] = count;
        weighted[id] = WeighElements(id, count, ReferenceEquals(counts, generatedPowerUpDict));
    }

    protected virtual int WeighClear() => Rates.GetPostMultiply() * Rates.GetPreMultiply();
    protected virtual int WeighMoves(int count) => Weigh(count);
    protected virtual int WeighElements(int id, int count, bool isGenerated) => Weigh(count);

    protected int Weigh(int count) => count * Math.Max(Rates.GetPreMultiply(), 1) * Math.Max(Rates.GetPostMultiply(), 1);
}
