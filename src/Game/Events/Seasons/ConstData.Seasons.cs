namespace Fernwick;

public sealed partial class ConstData
{
    /// Prices of the first golden frame, the second and so on. The last price holds for all further ones.
    public int[] goldenFrameCoinPrices = [];

    public int seasonEventRewardThresholdDay;
}
