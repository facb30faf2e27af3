namespace Fernwick;

/// The bonuses of the days, one after the other and round again.
public sealed class DailyBonusData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}
