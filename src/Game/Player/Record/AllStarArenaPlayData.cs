namespace Fernwick;

/// <summary>A run that ends after a number of rounds, however many levels its course has.</summary>
public sealed partial class AllStarArenaPlayData : ALevelCategoryPlayData
{
    [Field(1002)] public int currRound;
    [Field(1003)] public int mainCategoryLevelAtRefresh;
    [Field(1006)] public long endTicks;
    [Field(1007)] public int rewardGroupID;
    [Field(1008)] public int joinRewardID;

    public override bool IsFinished() => ConstDataManager.I.Data.allStarArenaRoundMax < currRound;

    /// <summary>Counts the round even if the course has no further level.</summary>
    public override bool GoNextLevel()
    {
        currRound++;
        return base.GoNextLevel();
    }
}
