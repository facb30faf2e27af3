namespace Fernwick;

public sealed partial class ConstData
{
    /// Extra reward with the daily bonus on a feast day.
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int feastRewardID;
}
