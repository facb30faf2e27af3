namespace Fernwick;

/// The device's side of the merge board: makes its objects from the player's record, turns touches into requests,
/// and plays what the rules answer.
public sealed partial class MergePlay
{
    static MergeManager Manager => MergeManager.I;
    static MergeBoard Board => Manager.Board;
    static MergeAnimationManager Animations => Manager.MergeAnimationManager;

    public BoardConstants Constants { get; } = Asset.Get<BoardConstants>("Misc/BoardConstants");

    /// The player's record of the merge board. It holds the result of a move before that has been played.
    public MergeData MergeInfo => Global.Player!.MergeData!;
}

public partial class Global
{
    public static MergePlay MergePlay => World.Current.GetOrMake<MergePlay>();
}
