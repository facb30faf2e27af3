namespace Fernwick;

/// <summary>Settings for a question to the cloud. With a `DimmerID` the player waits for the answer;
/// without one the game goes on meanwhile.</summary>
public sealed record FetchData(float TimeoutInSeconds, float DelayAfterFailure, string DimmerID = "")
{
    /// <summary>The last answer is used again if it is not older than this.</summary>
    public float LifeTimeInSeconds { get; init; }

    /// <summary>Largest number of tries; null if only the time limits them.</summary>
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

    /// <summary>Returns the settings for a question that the player waits for: always asks the cloud again.</summary>
    public static FetchData ForPlayer(string dimmerID) =>
        new(Constants.userTriggerFetchTimeoutInSeconds, Constants.userTriggerFetchFailureDelayInSeconds, dimmerID);
}
