namespace Fernwick;

/// The bonus of one day. They come in the order of the rows; after the last one the first comes again.
public sealed class DailyBonusData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}
