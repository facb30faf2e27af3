namespace Fernwick;

/// What a run of unattended play is told.
public abstract class AAutoConfig
{
    /// Added to the weights of the moves that a player looks ahead, the second move first.
    public float[]? addBlockerScoreWeights;

    /// Power-ups that would end in the same combination are tried once.
    public bool optimizeCCCombination;
}
