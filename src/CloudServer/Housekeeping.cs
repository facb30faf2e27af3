namespace Fernwick.CloudServer;

/// What nobody has used for long goes, a little at a time. Any server may do it, and all of them do.
public sealed class Housekeeping(Documents documents, string files, ILogger<Housekeeping> logger) : BackgroundService
{
    /// Games write their documents anew when their players come back; files are of use while somebody looks into them.
    const int DaysOfDocuments = 180, DaysOfFiles = 90;

    /// Nobody gets in again with a copy of a pass that was signed out, as long as anybody may still have one.
    const int DaysOfEndedPasses = 5 * 365;

    const int AtOnce = 1000;
    static readonly TimeSpan between = TimeSpan.FromHours(1), breath = TimeSpan.FromSeconds(1);

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            try
            {
                foreach (var collection in Documents.OfPlayers)
                    while (await documents.ForgetUnused(collection, DaysOfDocuments, AtOnce) == AtOnce) await Task.Delay(breath, stop);
                await documents.ForgetEndedPasses(DaysOfEndedPasses);
                await documents.ForgetSpent();
                SentFiles.ForgetBefore(files, DateTime.UtcNow.AddDays(-DaysOfFiles));
            }
            catch (Exception e) when (e is Npgsql.NpgsqlException or IOException or UnauthorizedAccessException)
            {
                logger.LogWarning("Tidying up will go on in an hour: {Reason}", e.Message);
            }
            await Task.Delay(between, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }
}
