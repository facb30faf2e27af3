namespace Fernwick;

/// The steps that the rules took, played on the board.
public sealed partial class MergeSystemLocalLogic
{
    public void DoActions(List<AAction>? actionList, MergeData mergeInfo) { }
    public bool IsPlayingConsumeSequence() => false;
}
