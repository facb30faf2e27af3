using System.Numerics;

namespace Fernwick;

/// Elements merge, change, come and go.
public sealed partial class MergeAnimationManager
{
    public void PlayTweenMergeFlying(MergeData mergeInfo, MergeBaseElement fromElement, MergeBoardCell targetCell, Action? doActionAfterMergeFlying) => doActionAfterMergeFlying?.Invoke();
    public void PlayTweenUpdate(MergeBaseElement element) { }
    public void PlayTweenChange(MergeData mergeInfo, Coord touchCoord) { }
    public void PlayTweenConsumeChange(MergeData mergeInfo, Coord touchCoord, Coord lockedGoalElementCoord, Action? consumeCallback) => consumeCallback?.Invoke();
    public void PlayTweenConsumeFlying(MergeData oldMergeInfo, MergeBaseElement touchElement, MergeBaseElement lockedGoalElement, Vector2 targetPos, bool isChange, Action? doActionAfterConsume) =>
        doActionAfterConsume?.Invoke();
    public void PlayTweenGenerate(MergeData mergeInfo, MergeBaseElementData generated, MergeBoardCell touchCell, MergeBoardCell generatedCell, Action? changeCallback) => changeCallback?.Invoke();
    public void PlayTweenGenerateFlying(MergeData mergeInfo, MergeBaseElementData generated, Vector2 startPos, Vector2 targetPos, Action? onEnd) => onEnd?.Invoke();
    public void PlayTweenConditionClear(MergeData mergeInfo, MergeBaseElement element, bool isTimerStart, Action? onEnd) => onEnd?.Invoke();
    public void PlayTweenExchange(MergeData mergeInfo, MergeBaseElement element) { }
    public void PlayTweenDiscard(MergeBaseElement element) { }
    public void PlayElementSell(MergeBaseElement element) { }
    public void PlayTweenStuck(MergeBaseElement element) { }
    public void PlayTweenStuck(MergeCoverElement coverElement) { }
    public void PlayInitialAnimCoverElementView(MergeCoverElement coverElement) { }
    public void PlayTweenSpawn(MergeBaseElement element, MergeBoardCell targetCell, Vector2 spawnerWorldPos) { }
    public void PlayTweenSwapFlying(MergeBaseElement touchElement, MergeBaseElement releaseElement, Action? onEnd) => onEnd?.Invoke();
    public void PlayTweenReturnToCell(MergeBaseElement element) { }
    public void PlayTweenExpFlying(Node slotTransform, Vector2 startPos, int spawnerSlotIndex, Action? callback) => callback?.Invoke();
    public void PlayTweenUnlockMergeCover(MergeData mergeInfo, Coord coord, Action? callback) => callback?.Invoke();
    public void PlayTweenUnlockSideCover(MergeData mergeInfo, Coord coord, Action? recommendCallback) => recommendCallback?.Invoke();
}
