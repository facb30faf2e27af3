namespace Fernwick;

/// <summary>The merge board as the player sees it. Makes the objects on the board from the player's record, sends requests for touches,
/// and plays the steps in the answers.</summary>
public sealed partial class MergePlay
{
    static MergeManager Manager => MergeManager.I;
    static MergeBoard Board => Manager.Board;
    static MergeAnimationManager Animations => Manager.MergeAnimationManager;

    public BoardConstants Constants { get; } = Asset.Get<BoardConstants>("Misc/BoardConstants");

    /// <summary>The player's record of the merge board. The record has the result of a move before the animations of the move are played.</summary>
    public MergeData MergeInfo => Global.Player!.MergeData!;
}

public partial class Global
{
    public static MergePlay MergePlay => World.Current.GetOrMake<MergePlay>();
}
