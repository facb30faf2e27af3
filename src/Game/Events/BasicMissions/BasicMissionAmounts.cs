namespace Fernwick;

/// Amounts of a level for the fair tasks. The moves left at the end are added to the amount of each target, even of one that the level didn't have.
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

    /// The two directions of a line power-up are one target, so the moves count only once for them.
    protected override int WeighElements(int id, int count, bool isGenerated)
    {
        var isSecondLine = isGenerated && ElementIDs.IsPowerUpID_Line(id) && _hasLine;
        _hasLine |= isGenerated && ElementIDs.IsPowerUpID_Line(id);
        return Weigh(count) + (isSecondLine ? 0 : MovesOf());
    }

    int MovesOf() => Rates.GetAdd() * Math.Max(Rates.GetPostMultiply(), 1);
}
