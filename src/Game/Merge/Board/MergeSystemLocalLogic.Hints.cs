namespace Fernwick;

/// What to do next, shown to a player who has stopped.
public sealed partial class MergeSystemLocalLogic
{
    public MergeRecommendType CheckRecommend() => MergeRecommendType.None;
    public void CheckRecommendMerge() { }
    public void CheckRecommendSpawn() { }
    public void CheckRecommendElementInsertToInventory() { }
    public void ResetLastRecommendElement() { }
    public void ResetLastRecommendSpawner() { }
    public void ResetInventoryIconRecommend() => OnEnableInventoryIconRecommend?.Invoke(false);
    public void ResetLastRecommendCoordPair() { }

    public void RecommendConsume(bool isResetLastRecommendConsumeCells) { }
    public void RecommendConsume(Coord consumeElementCoord, Coord lockedGoalElementCoord) { }
    public void CheckRecommendConsume() { }
    public void UpdateRecommendLandmarkIcon() { }
    public void StopRecommendConsumeCoroutine() { }
    public bool CheckResetLastRecommendConsumeElementCell(MergeBoardCell cell) => false;
    public bool CheckResetLastRecommendLockedGoalElementCell(MergeBoardCell cell) => false;
}
