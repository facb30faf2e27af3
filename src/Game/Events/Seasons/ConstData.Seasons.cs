namespace Fernwick;

public sealed partial class ConstData
{
    /// <summary>Prices of the first golden frame, the second and so on. The last price holds for all further ones.</summary>
    public int[] goldenFrameCoinPrices = [];

    public int seasonEventRewardThresholdDay;
}
