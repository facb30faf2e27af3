namespace Fernwick;

/// <summary>Counts for the fair tasks what a level brings. Moves left at the end count for every element that a task asks for,
/// even if the level had none of it.</summary>
public sealed class BasicMissionAmounts(MissionRates rates, PlayedLevel level) : MissionAmounts(rates, level)
{
    bool _hasLine;

    public void AddTargets(int[] elementIDs)
    {
        foreach (var id in elementIDs)
        {
            if (ElementIDs.IsPowerUpID(id)) AddTarget(generatedPowerUpDict, generatedPowerUpDict_weighted);
            else
            {
                AddTarget(destroyedElementDict, destroyedElementDict_weighted);
                AddTarget(destroyedElementByPowerUpDict, destroyedElementByPowerUpDict_weighted);
            }

            void AddTarget(Dictionary<int, int> counts, Dictionary<int, int> weighted)
            {
                if (!counts.ContainsKey(id)) Set(counts, weighted, id, 0);
            }
        }
    }

    protected override int WeighClear() => Rates.GetPostMultiply() * (Rates.GetPreMultiply() + Rates.GetAdd());
    protected override int WeighMoves(int count) => Weigh(count) + MovesOf();

    /// <summary>A line power-up has two element IDs, one for each direction.
    /// Both are one target, so the moves that are left count only once for them.</summary>
    protected override int WeighElements(int id, int count, bool isGenerated)
    {
        var isSecondLine = isGenerated && ElementIDs.IsPowerUpID_Line(id) && _hasLine;
        _hasLine |= isGenerated && ElementIDs.IsPowerUpID_Line(id);
        return Weigh(count) + (isSecondLine ? 0 : MovesOf());
    }

    int MovesOf() => Rates.GetAdd() * Math.Max(Rates.GetPostMultiply(), 1);
}
