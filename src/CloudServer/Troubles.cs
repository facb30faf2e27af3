namespace Fernwick.CloudServer;

/// Logs failed requests. Without a database every request fails, so there is one line in a while, with the number of failures since the last one.
public sealed class Troubles(ILogger logger)
{
    static readonly TimeSpan _between = TimeSpan.FromSeconds(10);

    readonly Lock _access = new();
    long _lastTold = long.MinValue / 2;
    int _untold;

    public void Note(HttpRequest request, Exception reason)
    {
        int count;
        lock (_access)
        {
            _untold++;
            if (Environment.TickCount64 - _lastTold < _between.TotalMilliseconds) return;
            (_lastTold, count, _untold) = (Environment.TickCount64, _untold, 0);
        }
        // Exceptions that don't come from the database are errors of this program, so log them with their stack.
        var text = reason is Npgsql.NpgsqlException ? reason.Message : $"{reason}";
        logger.LogError("{Method} {Path} failed, the {Count}. since the last such line: {Reason}", request.Method, request.Path, count, text);
    }
}
