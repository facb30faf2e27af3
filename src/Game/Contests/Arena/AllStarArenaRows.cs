namespace Fernwick;

/// <summary>Trophies for a round that is won at the try with the number `tryCount`.</summary>
public sealed class AllStarArenaTryCountData : AData
{
    public int tryCount;
    public int trophyCount;

    public override DataID GetID() => tryCount;
}

public sealed class AllStarArenaRewardData : ASingleIDData_Int
{
    public int groupID;
    public int rank;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
    public bool isTopTier;
}

/// <summary>Levels to win before the arena opens, for players from `fromLevel` on.</summary>
public sealed class AllStarArenaRequiredData : ASingleIDData_Int
{
    public int fromLevel;
    public int requiredClearCount;
}
