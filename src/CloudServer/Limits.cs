using System.Threading.RateLimiting;

namespace Fernwick.CloudServer;

/// <summary>Divides the time of the database and the disk among the senders. An address gets more of it than a pass, and a network more than an
/// address, but none gets all. So whoever takes most waits, and the others go on. `Connections` does the same with the memory.</summary>
public sealed class Limits(int databaseConnections, int playersOfAddress, DiskSpace disk, Troubles troubles)
{
    /// <summary>Kilobytes that a player can send at once, and again every ten minutes. A game sends its record every five seconds at most.</summary>
    const int KilobytesOfRecords = 12_000, KilobytesOfFiles = 20_000;

    /// <summary>Sign-ins of one person, and deletions with one pass, that can follow each other at once:
    /// the server remembers each for years.</summary>
    const int MostSignIns = 60;

    /// <summary>Addresses that use up the share of their network.</summary>
    const int AddressesOfNetwork = 4;

    /// <summary>Requests of a network's players of an earlier day that are worked on: enough for some hundred a second.</summary>
    const int TurnsOfNetwork = 2;

    static readonly TimeSpan _refill = TimeSpan.FromMinutes(10);

    /// <summary>Bytes of memory while the server makes an answer with the largest record.</summary>
    const int BytesOfTurn = 10 << 20;

    /// <summary>Requests that are worked on: twice as many as there are connections to the database, so that an address can use all of these while
    /// nobody else asks. Machines with little memory work on fewer.</summary>
    readonly PartitionedRateLimiter<Sender> _turns = Divide(TurnsFor(databaseConnections));

    /// <summary>As many places for players of an earlier day, one for each at a time: newcomers who ask without a pause can't use them up. Each
    /// network has few of them, so that very many players in some hundred networks make no long line for all others. An address has half of these, so
    /// that somebody with many passes holds up no neighbour.</summary>
    readonly PartitionedRateLimiter<Sender> _ownTurns = PartitionedRateLimiter.CreateChained(
        Share(static sender => sender.Player, static most => new ConcurrencyLimiter(new() { PermitLimit = most }), 1),
        Share(static sender => sender.Address, UpTo, TurnsOfNetwork / 2), Share(static sender => sender.Network, UpTo, TurnsOfNetwork),
        Share(static _ => "", UpTo, TurnsFor(databaseConnections)));

    /// <summary>Requests for the record of one account. Each can have a large answer, and its games need few at a time.</summary>
    readonly PartitionedRateLimiter<string> _accounts = PartitionedRateLimiter.Create<string, string>(static account =>
        RateLimitPartition.GetConcurrencyLimiter(account, static _ => new() { PermitLimit = 4 }));

    /// <summary>Writes of one player's documents. Each deletes those with the player's other IDs: two at once could block each other in the database,
    /// with all connections to it, or leave a document for each ID.</summary>
    readonly PartitionedRateLimiter<string> _writers = PartitionedRateLimiter.Create<string, string>(static owner =>
        RateLimitPartition.GetConcurrencyLimiter(owner, static _ => new() { PermitLimit = 1, QueueLimit = 10 }));

    readonly Allowance _newcomers = new(_refill), _records = new(_refill), _signIns = new(_refill), _files = new(_refill);

    /// <summary>At each address a tenth of the players can take as much as they may.</summary>
    readonly int _playersAtOnce = Math.Max(playersOfAddress / 10, 1);

    // ---- dividing

    static int TurnsFor(int databaseConnections) => (int)Math.Min(2 * databaseConnections, Machine.Memory / 8 / BytesOfTurn);

    static PartitionedRateLimiter<Sender> Divide(int whole) => PartitionedRateLimiter.CreateChained(
        Share(static sender => sender.Player, UpTo, whole / 4), Share(static sender => sender.Address, UpTo, whole / 2),
        Share(static sender => sender.Network, UpTo, whole / 4 * 3), Share(static _ => "", UpTo, whole));

    static PartitionedRateLimiter<Sender> Share(Func<Sender, string> name, Func<int, RateLimiter> limit, int most) =>
        PartitionedRateLimiter.Create<Sender, string>(sender => RateLimitPartition.Get(name(sender), _ => limit(Math.Max(most, 1))));

    /// <summary>All others wait in line, as long as their connections are open.</summary>
    static ConcurrencyLimiter UpTo(int most) => new(new() { PermitLimit = most, QueueLimit = int.MaxValue });

    // ---- at once: each result is disposed when its part is free again

    /// <summary>Waits in line until the server can work on a request.
    /// Returns null for requests without a pass, which never ask the database.</summary>
    public async Task<RateLimitLease?> TakeTurn(Sender sender, CancellationToken stop)
    {
        if (sender.Pass is null) return null;
        if (sender.IsOld && await _ownTurns.AcquireAsync(sender, 1, stop) is { IsAcquired: true } own) return own;
        return Check(sender, await _turns.AcquireAsync(sender, 1, stop));
    }

    public RateLimitLease TakeAccount(Sender sender, string account) => Check(sender, _accounts.AttemptAcquire(account));

    /// <summary>Waits until no other document of this player is written.</summary>
    public async Task<RateLimitLease> TakeWriter(Sender sender, string owner, CancellationToken stop) =>
        Check(sender, await _writers.AcquireAsync(owner, 1, stop));

    // ---- in time

    /// <summary>Limits the players whom others can meet, so that nobody can invent a crowd.</summary>
    public void CountNewcomer(Sender sender) => Count(_newcomers, sender, 1, playersOfAddress, playersOfAddress);

    /// <summary>Limits how fast the database grows: it keeps each old version of a record until it tidies up.
    /// `account`: null for a player without one.</summary>
    public void CountRecord(Sender sender, string? account, long bytes)
    {
        disk.CheckRecord(sender, bytes);
        var kilobytes = (int)(1 + bytes / 1024);
        // An account has a share of its own, since nobody can invent accounts: neighbours must not use up what others need. Players without one write
        // only small documents, with which not even a whole network fills the disk.
        Check(sender, account is null
            ? _records.Take(kilobytes, (sender.Player, KilobytesOfRecords), (sender.Address, _playersAtOnce * KilobytesOfRecords))
            : _records.Take(kilobytes, (account, KilobytesOfRecords)));
    }

    /// <summary>`who`: the name with which somebody signs in, or the ID of the pass with which an account is deleted.</summary>
    public void CountSignIn(Sender sender, string who) => Check(sender, _signIns.Take(1, (who, MostSignIns)));

    public void CountFile(Sender sender, long bytes)
    {
        Count(_files, sender, (int)(1 + bytes / 1024), KilobytesOfFiles, _playersAtOnce * KilobytesOfFiles);
        disk.Take(bytes);
    }

    /// <summary>`pass`, `address`: shares of each one.</summary>
    void Count(Allowance all, Sender sender, int cost, int pass, int address) =>
        Check(sender, all.Take(cost, (sender.Player, pass), (sender.Address, address), (sender.Network, AddressesOfNetwork * address)));

    RateLimitLease Check(Sender sender, RateLimitLease lease)
    {
        Check(sender, lease.IsAcquired);
        return lease;
    }

    void Check(Sender sender, bool isAllowed)
    {
        if (isAllowed) return;
        troubles.NoteRefusal(sender.IP);
        throw Refusal.TooMuch;
    }
}
