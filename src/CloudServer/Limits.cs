using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Fernwick.CloudServer;

/// Limits the requests of each pass and each IP address. Once a second, servers exchange the counts of those who send many requests, so that the
/// limits hold for all servers together.
public sealed class Limits(int requestsASecond, Documents documents) : BackgroundService
{
    public static Refusal Refusal => new("Too much at once: ask again in a moment.", StatusCodes.Status429TooManyRequests);

    /// An address may send as many requests as this many passes, because the computers of a school or a party share one address.
    const int PassesOfAddress = 10;

    /// New players that an address can add in a second. `AtOnce` is enough for a party that begins together, but nobody can invent a crowd.
    double NewcomersASecond => requestsASecond / 200.0;

    /// Requests allowed at once after a pause.
    double AtOnce => 3 * requestsASecond;

    const double KilobytesASecond = 10, KilobytesAtOnce = 200 * 1024;

    /// Kilobytes of records that an account can write at once. A game sends its record every five seconds at most, which is about 10 KB a second.
    double RecordsAtOnce => 500 * requestsASecond;

    static readonly TimeSpan _pause = TimeSpan.FromSeconds(1);

    /// Requests (or kilobytes) that one sender has left: at first `most`, and each second `aSecond` more, up to `most` again.
    sealed class Purse(double aSecond, double most)
    {
        readonly double _most = most;
        double _left = most;
        long _at = Environment.TickCount64;
        long? _known;

        public long Spent { get; private set; }
        public bool IsBusy => Spent > aSecond / 4;

        public bool IsIdle()
        {
            lock (this) return Spent == 0 && Refill() >= _most;
        }

        /// Returns false if nothing is left. A request may cost more than is left; the next ones then have to wait longer.
        public bool Take(long cost = 1)
        {
            lock (this)
            {
                if (Refill() < 1) return false;
                _left -= cost;
                Spent += cost;
                return true;
            }
        }

        double Refill()
        {
            var now = Environment.TickCount64;
            (_left, _at) = (Math.Min(_most, _left + (now - _at) / 1000.0 * aSecond), now);
            return _left;
        }

        /// Returns what was spent since the last call.
        public long Count()
        {
            lock (this)
            {
                var spent = Spent;
                Spent = 0;
                return spent;
            }
        }

        /// Subtracts what other servers have counted since the last call.
        public void SubtractOthers(long total, long own)
        {
            lock (this)
            {
                _left = Math.Max(_left - (total - own - (_known ?? total - own)), -_most);
                _known = total;
            }
        }
    }

    readonly ConcurrentDictionary<string, Purse> _purses = new();

    /// True if both the pass and the address have requests left. Requests without a pass (`player` is null) are counted apart, so that they can't
    /// shut out players at the same address.
    public bool Allows(Player? player, IPAddress? address) =>
        (player is null || PurseOf(player.Computer, requestsASecond, AtOnce).Take())
        && OfAddress(player is null ? "anybody " : "", address, requestsASecond, AtOnce).Take();

    /// Throws a `Refusal` if too many new players come from this address.
    public void CountNewcomer(IPAddress? address)
    {
        if (!PurseOf($"new {NameOf(address)}", NewcomersASecond, AtOnce).Take()) throw Refusal;
    }

    /// Limits sign-ins: each one creates a pass, and ended passes stay in the database for years. `name`: the player's account at the provider.
    public bool AllowsSignIn(string name) => PurseOf($"sign-in {name}", NewcomersASecond, AtOnce).Take();

    /// Limits how fast the database grows: it keeps each old version of a record until it tidies up.
    public bool AllowsRecord(Player player, IPAddress? address, long bytes) =>
        PurseOf($"record {player.Owner}", requestsASecond, RecordsAtOnce).Take(1 + bytes / 1024)
        && OfAddress("records ", address, requestsASecond, RecordsAtOnce).Take(1 + bytes / 1024);

    /// Limits the files of an address, so that they can't fill a disk in a day. Games send a few kilobytes for each level.
    public bool AllowsFile(IPAddress? address, long bytes) =>
        PurseOf($"files {NameOf(address)}", KilobytesASecond, KilobytesAtOnce).Take(1 + bytes / 1024);

    Purse OfAddress(string what, IPAddress? address, double aSecond, double most) =>
        PurseOf($"{what}{NameOf(address)}", PassesOfAddress * aSecond, PassesOfAddress * most);

    Purse PurseOf(string name, double aSecond, double most) =>
        _purses.GetOrAdd(name, static (_, size) => new(size.aSecond, size.most), (aSecond, most));

    /// Returns the name under which an address is counted. Of IPv6 only the first half counts, because everybody has billions of addresses with the
    /// same one.
    internal static string NameOf(IPAddress? address)
    {
        address = Simplify(address);
        return address is null ? "nowhere"
            : address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 8)) : $"{address}";
    }

    public static IPAddress? Simplify(IPAddress? address) => address is { IsIPv4MappedToIPv6: true } ? address.MapToIPv4() : address;

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            await Task.Delay(_pause, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            // Sorted, because servers that change the same rows in different orders would block each other.
            var busy = _purses.Where(static purse => purse.Value.IsBusy).OrderBy(static purse => purse.Key, StringComparer.Ordinal)
                .Select(static purse => (purse.Key, Purse: purse.Value, Own: purse.Value.Count())).ToList();
            foreach (var (name, purse) in _purses)
            {
                if (purse.IsIdle()) _purses.TryRemove(name, out _);
                else if (!purse.IsBusy) purse.Count();
            }
            if (busy.Count == 0) continue;
            try
            {
                var totals = await documents.Share([.. busy.Select(static each => each.Key)], [.. busy.Select(static each => each.Own)]);
                foreach (var (name, purse, own) in busy) purse.SubtractOthers(totals[name], own);
            }
            catch (Npgsql.NpgsqlException)
            {
                // Without the database, each server uses only its own counts.
            }
        }
    }
}
