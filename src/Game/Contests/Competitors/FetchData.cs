namespace Fernwick;

/// How the cloud is asked. With a dimmer the player waits for the answer; without one the game goes on meanwhile.
public sealed record FetchData(float TimeoutInSeconds, float DelayAfterFailure, string DimmerID = "")
{
    /// An answer that is no older will do.
    public float LifeTimeInSeconds { get; init; }

    /// Without a number it goes on until the time is over.
    public int? Tries { get; init; }

    static ConstData Constants => ConstDataManager.I.Data;

    public static FetchData InTheFair => new(Constants.longFetchTimeoutInSeconds, Constants.longFetchFailureDelayInSeconds)
    {
        LifeTimeInSeconds = Constants.dataLifeTimeInSeconds, Tries = Constants.fetchTryCount,
    };

    public static FetchData AfterLevel => new(Constants.shortFetchTimeoutInSeconds, Constants.shortFetchFailureDelayInSeconds)
    {
        LifeTimeInSeconds = Constants.dataLifeTimeInSeconds,
    };

    /// What the player has asked for is never taken from memory.
    public static FetchData ForPlayer(string dimmerID) =>
        new(Constants.userTriggerFetchTimeoutInSeconds, Constants.userTriggerFetchFailureDelayInSeconds, dimmerID);
}
