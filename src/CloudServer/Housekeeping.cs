namespace Fernwick.CloudServer;

/// <summary>Deletes documents, files and other data that were not used for a long time, a few at a time. Each server does this.</summary>
public sealed class Housekeeping(Documents documents, DiskSpace disk, ILogger<Housekeeping> logger) : BackgroundService
{
    /// <summary>Days after which unused documents are deleted. If a player comes back, the game writes them again.</summary>
    public const int DaysOfDocuments = 180;

    /// <summary>Days for which the server remembers an ended pass, so that nobody can sign in with an old copy of it.</summary>
    const int DaysOfEndedPasses = 5 * 365;

    const int AtOnce = 1000;
    static readonly TimeSpan _between = TimeSpan.FromHours(1), _breath = TimeSpan.FromSeconds(1);

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        while (true)
        {
            // Files first: a full disk can stop the database.
            await Try(() => Task.Run(disk.Tidy, stop));
            // A machine may start with a clock that is a year ahead. Until the first rows are deleted, it has the right time from the network.
            await Task.Delay(_between, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (stop.IsCancellationRequested) return;
            // Deletions first take more room, for the log of the database.
            if (!disk.IsNearlyFull) await Try(() => ForgetRows(documents, stop));
        }
    }

    async Task Try(Func<Task> tidy)
    {
        try
        {
            await tidy();
        }
        catch (Exception e) when (e is Npgsql.NpgsqlException or IOException or UnauthorizedAccessException)
        {
            logger.LogWarning("Tidying up will go on in an hour: {Reason}", e.Message);
        }
    }

    public static async Task ForgetRows(Documents documents, CancellationToken stop = default)
    {
        foreach (var collection in Documents.OfPlayers)
            while (await documents.ForgetUnused(collection, DaysOfDocuments, AtOnce) == AtOnce) await Task.Delay(_breath, stop);
        await documents.ForgetEndedPasses(DaysOfEndedPasses);
    }
}
