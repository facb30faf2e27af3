namespace Fernwick;

/// The rules of the merge board, and the switches by which developers and tutorials bend them.
public sealed class MergeHost
{
    public MergeChains MergeChains { get; } = new(DataManager.I);
    public MergeRules MergeRules { get; }

    /// Spawners ask for no energy and never rest.
    public bool CanForceSpawn { get; set; }

    /// Merges leave no pieces of the puzzle: a lesson shows something else.
    public bool LockPieceGenerate { get; set; }

    public MergeHost() => MergeRules = new(this);
}

public partial class Global
{
    /// Made anew with other tables.
    public static MergeHost MergeHost => World.Current.GetOrMake<MergeHost>();
}
