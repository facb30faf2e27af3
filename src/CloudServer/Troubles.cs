namespace Fernwick.CloudServer;

/// A database that is away fails every request: the log tells it once in a while, and how often.
public sealed class Troubles(ILogger logger)
{
    static readonly TimeSpan between = TimeSpan.FromSeconds(10);

    readonly Lock access = new();
    long lastTold = long.MinValue / 2;
    int untold;

    public void Note(HttpRequest request, Exception reason)
    {
        int count;
        lock (access)
        {
            untold++;
            if (Environment.TickCount64 - lastTold < between.TotalMilliseconds) return;
            (lastTold, count, untold) = (Environment.TickCount64, untold, 0);
        }
        // What is no trouble of the database is an error in this program.
        var text = reason is Npgsql.NpgsqlException ? reason.Message : $"{reason}";
        logger.LogError("{Method} {Path} failed, the {Count}. since the last such line: {Reason}", request.Method, request.Path, count, text);
    }
}
