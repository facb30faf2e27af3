namespace Fernwick;

/// For a rank, or for so many victories in a row.
public sealed class PonyRaceRewardData : ASingleIDData_Int
{
    public PonyRaceRewardType rewardType;
    public int value;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}
