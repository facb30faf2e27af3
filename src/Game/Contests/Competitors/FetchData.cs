namespace Fernwick;

/// Settings for a question to the cloud. With a `DimmerID` the player waits for the answer; without one the game goes on meanwhile.
public sealed record FetchData(float TimeoutInSeconds, float DelayAfterFailure, string DimmerID = "")
{
    /// The last answer is used again if it is not older than this.
    public float LifeTimeInSeconds { get; init; }

    /// Largest number of tries; null if only the time limits them.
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

    /// Returns the settings for a question that the player waits for: always asks the cloud again.
    public static FetchData ForPlayer(string dimmerID) =>
        new(Constants.userTriggerFetchTimeoutInSeconds, Constants.userTriggerFetchFailureDelayInSeconds, dimmerID);
}
