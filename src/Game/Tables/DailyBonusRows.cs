namespace Fernwick;

/// <summary>The bonus of one day. Players get the rows in their order, and then begin again with the first.</summary>
public sealed class DailyBonusData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.GameRewardData)] public int rewardID;
}
