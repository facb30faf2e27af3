namespace Fernwick;

public sealed partial class ConstData
{
    public int multiPlayFakeUserLevelPermyriadMin;
    public int multiPlayFakeUserLevelPermyriadMax;
    public int multiPlayFakeUserScorePermyriadMin;
    public int multiPlayFakeUserScorePermyriadMax;
    public float dataLifeTimeInSeconds;
    public int fetchTryCount;
    public float longFetchTimeoutInSeconds;
    public float longFetchFailureDelayInSeconds;
    public float shortFetchTimeoutInSeconds;
    public float shortFetchFailureDelayInSeconds;
    public float userTriggerFetchTimeoutInSeconds;
    public float userTriggerFetchFailureDelayInSeconds;
}
