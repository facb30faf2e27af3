namespace Fernwick;

/// The device's side of the merge board: makes its objects from the player's record, turns touches into requests,
/// and plays what the rules answer.
public sealed partial class MergeSystemLocalLogic
{
    static MergeManager Manager => MergeManager.I;
    static MergeBoard Board => Manager.Board;
    static MergeAnimationManager Animations => Manager.MergeAnimationManager;

    public ScriptableConstData Constants { get; } = Asset.Get<ScriptableConstData>("Misc/ScriptableConstData");

    /// The record as the screens see it; it holds the result before the replay has begun.
    public MergeData MergeInfo => Global.ServerUserInfo!.MergeInfo!;
}

public partial class Global
{
    public static MergeSystemLocalLogic MergeSystemLocalLogic => World.Current.GetOrMake<MergeSystemLocalLogic>();
}
