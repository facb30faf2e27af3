namespace Fernwick;

/// Coins, rewards, pieces of the puzzle and stars fly to where they are counted.
public sealed partial class MergeAnimationManager
{
    public void PlayObtainElement(MergeBaseElement element, Action? callback)
    {
        LocalLogic.RemoveMergeBaseElementFromBoard(element);
        World.Sounds.Play("sfx_mergeMode_reward_get");
        After(element.PlayTweenRemove(), () =>
        {
            element.Destroy();
            callback?.Invoke();
        });
    }

    public void MoveObtainedLandmarkEffect(MergeData mergeInfo, uint elementUID, Action? onEnd) => onEnd?.Invoke();
}
