namespace Fernwick;

/// <summary>Holds the rules of the merge board, and switches that developers and tutorials use to change them.</summary>
public sealed class MergeHost
{
    public MergeChains MergeChains { get; } = new(DataManager.I);
    public MergeRules MergeRules { get; }

    /// <summary>True if spawners cost no energy and never rest.</summary>
    public bool CanForceSpawn { get; set; }

    /// <summary>True while merges leave no puzzle pieces, during a lesson about something else.</summary>
    public bool LockPieceGenerate { get; set; }

    public MergeHost() => MergeRules = new(this);
}

public partial class Global
{
    public static MergeHost MergeHost => World.Current.GetOrMake<MergeHost>();
}
