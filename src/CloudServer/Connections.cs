using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Options;

namespace Fernwick.CloudServer;

/// Accepts connections for Kestrel, which could only refuse new ones if there are too many. Here one is closed instead, so that everybody can ask
/// at any time: the oldest one of the network that has most. Games open another connection when they need it.
public sealed class Connections(IOptions<SocketTransportOptions> options, ILoggerFactory loggers, Troubles troubles) : IConnectionListenerFactory
{
    /// Bytes that are buffered for a connection in each direction, and by the operating system once more.
    public const int Buffered = 16 << 10;

    /// Leaves half of the open files for everything else. All connections together take a quarter of the memory: each one has its buffers, and room
    /// for a small request with its answer.
    static readonly int _most = (int)Math.Min(Machine.OpenFiles / 2, Machine.Memory / 4 / (4 * Buffered));

    readonly SocketTransportFactory _sockets = new(options, loggers);

    /// Open connections of each network, the oldest first.
    readonly Dictionary<string, LinkedList<ConnectionContext>> _networks = [];
    int _count;

    public async ValueTask<IConnectionListener> BindAsync(EndPoint place, CancellationToken stop) =>
        new Listener(await _sockets.BindAsync(place, stop), Add);

    void Add(ConnectionContext connection)
    {
        var network = new Sender((connection.RemoteEndPoint as IPEndPoint)?.Address).Network;
        ConnectionContext? closed = null;
        lock (_networks)
        {
            if (!_networks.TryGetValue(network, out var fromOldest)) _networks[network] = fromOldest = [];
            var place = fromOldest.AddLast(connection);
            connection.ConnectionClosed.Register(() => Remove(network, place));
            if (++_count > _most)
            {
                var (most, crowd) = _networks.MaxBy(static each => each.Value.Count);
                closed = crowd.First!.Value;
                Remove(most, crowd.First);
            }
        }
        if (closed is null) return;
        troubles.NoteRefusal((closed.RemoteEndPoint as IPEndPoint)?.Address);
        closed.Abort(new("There are too many connections."));
    }

    void Remove(string network, LinkedListNode<ConnectionContext> place)
    {
        lock (_networks)
        {
            if (place.List is not { } fromOldest) return;
            fromOldest.Remove(place);
            _count--;
            if (fromOldest.Count == 0) _networks.Remove(network);
        }
    }

    sealed class Listener(IConnectionListener sockets, Action<ConnectionContext> add) : IConnectionListener
    {
        public EndPoint EndPoint => sockets.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop)
        {
            var connection = await sockets.AcceptAsync(stop);
            if (connection is not null) add(connection);
            return connection;
        }

        public ValueTask UnbindAsync(CancellationToken stop) => sockets.UnbindAsync(stop);
        public ValueTask DisposeAsync() => sockets.DisposeAsync();
    }
}
