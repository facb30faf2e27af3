namespace Fernwick;

/// Coins, rewards, pieces of the puzzle and stars fly to where they are counted.
public sealed partial class MergeAnimationManager
{
    public void PlayObtainElement(MergeBaseElement element, Action? callback) => callback?.Invoke();
    public void MoveObtainedLandmarkEffect(MergeData mergeInfo, uint elementUID, Action? onEnd) => onEnd?.Invoke();
}
