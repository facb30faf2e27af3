namespace Fernwick;

/// The rules of the merge board, and the switches by which developers and tutorials bend them.
public sealed class MergeManagerForFakeServer
{
    public MergeDataManager MergeDataManager { get; } = new(DataManager.I);
    public MergeSystemCommonLogic MergeSystemCommonLogic { get; }

    /// Spawners ask for no energy and never rest.
    public bool CanForceSpawn { get; set; }

    /// Merges leave no pieces of the puzzle: a lesson shows something else.
    public bool LockPieceGenerate { get; set; }

    public MergeManagerForFakeServer() => MergeSystemCommonLogic = new(this);
}

public partial class Global
{
    /// Made anew with other tables.
    public static MergeManagerForFakeServer MergeManagerForFakeServer => World.Current.GetOrMake<MergeManagerForFakeServer>();
}
