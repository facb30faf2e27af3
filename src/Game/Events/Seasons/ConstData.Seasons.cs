namespace Fernwick;

public sealed partial class ConstData
{
    /// Price of one part of a picture whose season is still far ahead.
    public int galleryPartAheadCoinPrice;

    /// Prices of the first golden frame, the second and so on. The last price holds for all further ones.
    public int[] goldenFrameCoinPrices = [];

    public int seasonEventRewardThresholdDay;
}
