using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Options;

namespace Fernwick.CloudServer;

/// Accepts connections for Kestrel, which could only refuse new ones if there are too many. Here others are closed instead, so that everybody can ask
/// at any time: some of the network that has most, and there of the owner with most. Games open another one when they need it.
public sealed class Connections(IOptions<SocketTransportOptions> options, ILoggerFactory loggers, Troubles troubles) : IConnectionListenerFactory
{
    /// Bytes that are buffered for a connection in each direction, and by the operating system once more.
    public const int Buffered = 16 << 10;

    /// Connections for which a web server on this machine has ports.
    const int MostPorts = 20_000;

    /// A third of the open files: each connection may send a file, which is open meanwhile, and the rest is for everything else. All connections
    /// together take a quarter of the memory: each one has its buffers, and room for a small request with its answer.
    static readonly int _most = (int)Math.Min(Math.Min(MostPorts, Machine.OpenFiles / 3), Machine.Memory / 4 / (4 * Buffered));

    readonly SocketTransportFactory _sockets = new(options, loggers);

    /// Open connections of each owner, the one that has waited longest first.
    readonly Dictionary<string, LinkedList<Line>> _owners = [];

    /// Number of open connections of each network.
    readonly Dictionary<string, int> _networks = [];
    int _count;

    /// An open connection. Its owner is its network, or the player of an earlier day who has asked here.
    public sealed class Line
    {
        readonly Connections _all;

        internal ConnectionContext Connection { get; }
        internal LinkedListNode<Line> Place { get; }
        internal string Network { get; }
        internal string Owner { get; set; } = "";
        internal long UsedAt { get; set; }

        /// Address of the player who has asked here, or of whoever has opened the connection, such as a web server.
        internal IPAddress? Address { get; set; }

        internal Line(Connections all, ConnectionContext connection)
        {
            (_all, Connection, Place, Address) = (all, connection, new(this), (connection.RemoteEndPoint as IPEndPoint)?.Address);
            Network = new Sender(Address).Network;
        }

        /// Called for each request. Newcomers in the same network can't crowd out the connections of a player of an earlier day.
        internal void GiveTo(Sender sender)
        {
            Address = sender.IP;
            if (!sender.IsOld) return;
            lock (_all._owners)
                if (_all.Remove(this)) _all.Add(this, sender.Player);
        }
    }

    public async ValueTask<IConnectionListener> BindAsync(EndPoint place, CancellationToken stop) =>
        new Listener(await _sockets.BindAsync(place, stop), Accept);

    void Accept(ConnectionContext connection)
    {
        var line = new Line(this, connection);
        connection.Features.Set(line);
        Line[] closed = [];
        lock (_owners)
        {
            Add(line, line.Network);
            if (_count > _most) closed = FindMostCrowded();
            foreach (var other in closed) Remove(other);
        }
        connection.ConnectionClosed.Register(() =>
        {
            lock (_owners) Remove(line);
        });
        foreach (var other in closed)
        {
            troubles.NoteRefusal(other.Address);
            other.Connection.Abort(new("There are too many connections."));
        }
    }

    /// Returns a tenth of all connections, so that this search is rare while somebody opens very many: those of the networks that have most, until
    /// these have no more than others.
    Line[] FindMostCrowded()
    {
        // Each network first loses connections of the owner with most, and of these the one that was unused for longest.
        var networks = _owners.Values.SelectMany(static lines => lines)
            .OrderByDescending(static line => line.Place.List!.Count).ThenBy(static line => line.UsedAt).GroupBy(static line => line.Network);
        return [.. networks.SelectMany(network => network.Select((line, closed) => (Line: line, Left: _networks[network.Key] - closed)))
            .OrderByDescending(static each => each.Left).Take(Math.Max(_count / 10, 1)).Select(static each => each.Line)];
    }

    void Add(Line line, string owner)
    {
        if (!_owners.TryGetValue(owner, out var lines)) _owners[owner] = lines = [];
        lines.AddLast(line.Place);
        (line.Owner, line.UsedAt) = (owner, Environment.TickCount64);
        _networks[line.Network] = _networks.GetValueOrDefault(line.Network) + 1;
        _count++;
    }

    /// Returns false if the connection was removed before.
    bool Remove(Line line)
    {
        if (line.Place.List is not { } lines) return false;
        lines.Remove(line.Place);
        if (lines.Count == 0) _owners.Remove(line.Owner);
        if (--_networks[line.Network] == 0) _networks.Remove(line.Network);
        _count--;
        return true;
    }

    sealed class Listener(IConnectionListener sockets, Action<ConnectionContext> accept) : IConnectionListener
    {
        public EndPoint EndPoint => sockets.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop)
        {
            try
            {
                var connection = await sockets.AcceptAsync(stop);
                if (connection is not null) accept(connection);
                return connection;
            }
            catch (Exception e) when (e is not OperationCanceledException)
            {
                // Kestrel would accept no connection any more, but live on. Whoever has started the server starts it again.
                Environment.FailFast("The server can't accept connections.", e);
                throw;
            }
        }

        public ValueTask UnbindAsync(CancellationToken stop) => sockets.UnbindAsync(stop);
        public ValueTask DisposeAsync() => sockets.DisposeAsync();
    }
}
