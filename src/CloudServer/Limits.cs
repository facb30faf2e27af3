using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Fernwick.CloudServer;

/// How much a pass and an address may ask for. Each server counts for itself, and once a second they tell each other who asks for much: so
/// the limits hold for all servers together.
public sealed class Limits(int requestsASecond, Documents documents) : BackgroundService
{
    public static Refusal Refusal => new("Too much at once: ask again in a moment.", StatusCodes.Status429TooManyRequests);

    /// A school or a party shares one address.
    const int PassesOfAddress = 10;

    /// New players of an address: a party at once, then one every ten seconds. Nobody makes up a crowd.
    double NewcomersASecond => requestsASecond / 200.0;

    /// What may be asked for at once after a pause.
    double AtOnce => 3 * requestsASecond;

    const double KilobytesASecond = 10, KilobytesAtOnce = 200 * 1024;

    static readonly TimeSpan pause = TimeSpan.FromSeconds(1);

    sealed class Purse(double aSecond, double most)
    {
        readonly double most = most;
        double left = most;
        long at = Environment.TickCount64;
        long? known;

        public long Spent { get; private set; }
        public bool IsBusy => Spent > aSecond / 4;

        public bool IsIdle()
        {
            lock (this) return Spent == 0 && Refill() >= most;
        }

        /// The last request may cost more than is left: the next ones wait for it.
        public bool Take(long cost = 1)
        {
            lock (this)
            {
                if (Refill() < 1) return false;
                left -= cost;
                Spent += cost;
                return true;
            }
        }

        double Refill()
        {
            var now = Environment.TickCount64;
            (left, at) = (Math.Min(most, left + (now - at) / 1000.0 * aSecond), now);
            return left;
        }

        /// Since the last time.
        public long Count()
        {
            lock (this)
            {
                var spent = Spent;
                Spent = 0;
                return spent;
            }
        }

        /// What others have counted was spent here, too.
        public void Hear(long total, long own)
        {
            lock (this)
            {
                left = Math.Max(left - (total - own - (known ?? total - own)), -most);
                known = total;
            }
        }
    }

    readonly ConcurrentDictionary<string, Purse> purses = new();

    /// Of a pass, or of nobody yet, and of the address.
    public bool Allows(Player? player, IPAddress? address) =>
        (player is null || PurseOf(player.Computer, requestsASecond, AtOnce).Take())
        && PurseOf(NameOf(address), PassesOfAddress * requestsASecond, PassesOfAddress * AtOnce).Take();

    public bool AllowsNewcomer(IPAddress? address) => PurseOf($"new {NameOf(address)}", NewcomersASecond, AtOnce).Take();

    /// Games send some kilobytes for each level. All files of an address together never fill a disk in a day.
    public bool AllowsFile(IPAddress? address, long bytes) =>
        PurseOf($"files {NameOf(address)}", KilobytesASecond, KilobytesAtOnce).Take(1 + bytes / 1024);

    Purse PurseOf(string name, double aSecond, double most) =>
        purses.GetOrAdd(name, static (_, size) => new(size.aSecond, size.most), (aSecond, most));

    /// Whoever has one address of the sixth version has billions of them.
    static string NameOf(IPAddress? address)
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
            await Task.Delay(pause, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            // Always in the same order: servers wait for each other's rows.
            var busy = purses.Where(static purse => purse.Value.IsBusy).OrderBy(static purse => purse.Key, StringComparer.Ordinal)
                .Select(static purse => (purse.Key, Purse: purse.Value, Own: purse.Value.Count())).ToList();
            foreach (var (name, purse) in purses)
            {
                if (purse.IsIdle()) purses.TryRemove(name, out _);
                else if (!purse.IsBusy) purse.Count();
            }
            if (busy.Count == 0) continue;
            try
            {
                var totals = await documents.Share([.. busy.Select(static each => each.Key)], [.. busy.Select(static each => each.Own)]);
                foreach (var (name, purse, own) in busy) purse.Hear(totals[name], own);
            }
            catch (Npgsql.NpgsqlException)
            {
                // Without the database each server counts alone.
            }
        }
    }
}
