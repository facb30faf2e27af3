using System.Net;

namespace Fernwick.CloudServer;

/// <summary>Logs what can happen thousands of times a second: there is one line in a while, with the number since the last one.</summary>
public sealed class Troubles(ILogger<Troubles> logger)
{
    /// <summary>Players who play on are refused now and then, too.</summary>
    const int RefusalsOfAttack = 100;

    readonly Counter _failures = new(), _refusals = new();

    /// <summary>Called for each request that failed because of the server, such as one without room on the disk.
    /// Without a database, that is every request.</summary>
    public void NoteFailure(HttpRequest request, Exception reason)
    {
        if (_failures.Add() is not (> 0 and var count)) return;
        // All others are errors of this program, so log them with their stack.
        var text = reason is Npgsql.NpgsqlException or Refusal ? reason.Message : $"{reason}";
        logger.LogError("{Method} {Path} failed, the {Count}. since the last such line: {Reason}", request.Method, request.Path, count, text);
    }

    /// <summary>Called for each request that is over a limit. The sender named is the one of the last refusal,
    /// which is most likely whoever sends most.</summary>
    public void NoteRefusal(IPAddress? sender)
    {
        if (_refusals.Add(RefusalsOfAttack) is > 0 and var count)
            logger.LogWarning("Somebody asks too much: {Count} refusals since the last such line, the last one for {Sender}", count, sender);
    }

    sealed class Counter
    {
        static readonly TimeSpan _between = TimeSpan.FromSeconds(10);

        long _lastTold = long.MinValue / 2;
        int _untold;

        /// <summary>Returns the number since the last line if it is time for another one, or else 0.</summary>
        public int Add(int least = 1)
        {
            lock (this)
            {
                if (++_untold < least || Environment.TickCount64 - _lastTold < _between.TotalMilliseconds) return 0;
                (_lastTold, var count, _untold) = (Environment.TickCount64, _untold, 0);
                return count;
            }
        }
    }
}
