namespace Fernwick;

/// How long and how often the cloud is asked. With a dimmer the player waits for the answer; without one the game goes on meanwhile.
public sealed record FetchData(float dataLifeTime, int tryCnt, float timeOutInSeconds, float failureDelay, string dimmerID = "")
{
    static ConstData Constants => ConstDataManager.I.Data;

    public static FetchData InTheFair =>
        new(Constants.dataLifeTimeInSeconds, Constants.fetchTryCount, Constants.longFetchTimeoutInSeconds, Constants.longFetchFailureDelayInSeconds);

    public static FetchData AfterLevel =>
        new(Constants.dataLifeTimeInSeconds, 0, Constants.shortFetchTimeoutInSeconds, Constants.shortFetchFailureDelayInSeconds);

    /// What the player has asked for is never taken from memory.
    public static FetchData ForPlayer(string dimmerID) =>
        new(0, 0, Constants.userTriggerFetchTimeoutInSeconds, Constants.userTriggerFetchFailureDelayInSeconds, dimmerID);
}
