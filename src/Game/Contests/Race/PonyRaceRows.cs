namespace Fernwick;

/// <summary>Reward for a place, or for victories in a row. `value` is the place or the number of victories.</summary>
public sealed class PonyRaceRewardData : ASingleIDData_Int
{
    public PonyRaceRewardType rewardType;
    public int value;
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}
