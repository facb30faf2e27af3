namespace Fernwick;

/// Trophies for a round that is won at the try with the number `tryCount`.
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

/// Levels to win before the arena opens, for players from `fromLevel` on.
public sealed class AllStarArenaRequiredData : ASingleIDData_Int
{
    public int fromLevel;
    public int requiredClearCount;
}
