namespace Fernwick.CloudServer;

/// <summary>Counts what senders use up, and what comes back to them with time. A refused request uses up nothing, and leaves nothing in the memory:
/// passes cost nothing, so somebody may have millions of them.</summary>
public sealed class Allowance(TimeSpan refill)
{
    const int LeastToTidy = 1000;

    /// <summary>Time, in ticks, at which a share is whole again.</summary>
    readonly Dictionary<(string Name, int Most), long> _wholeAt = [];
    int _tidyAt = LeastToTidy;

    /// <summary>Takes as much from each of these shares, or nothing if one of them has less. `Most`: what a whole share has.</summary>
    public bool Take(int cost, params (string Name, int Most)[] shares)
    {
        var now = Environment.TickCount64 * TimeSpan.TicksPerMillisecond;
        lock (_wholeAt)
        {
            if (Array.Exists(shares, share => Next(share) > now + refill.Ticks)) return false;
            foreach (var share in shares) _wholeAt[share] = Next(share);
            if (_wholeAt.Count < _tidyAt) return true;
            foreach (var (share, _) in _wholeAt.Where(each => each.Value <= now).ToList()) _wholeAt.Remove(share);
            _tidyAt = Math.Max(2 * _wholeAt.Count, LeastToTidy);
            return true;
        }

        long Next((string, int Most) share) => Math.Max(now, _wholeAt.GetValueOrDefault(share)) + refill.Ticks * cost / share.Most;
    }
}
