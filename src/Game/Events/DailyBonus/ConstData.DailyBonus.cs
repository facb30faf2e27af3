namespace Fernwick;

public sealed partial class ConstData
{
    /// <summary>Extra reward with the daily bonus on a feast day.</summary>
    [Dependency(DataManager.Key.GameRewardData, NoneValue = 0)] public int feastRewardID;
}
