using System.IO.Pipelines;
using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Options;

namespace Fernwick.CloudServer;

/// <summary>Accepts connections for Kestrel, which could only refuse new ones if there are too many. Here others are closed instead, so that
/// everybody can ask at any time: some of the network whose connections take most memory. Games open another one when they need it.</summary>
public sealed class Connections(IOptions<SocketTransportOptions> options, ILoggerFactory loggers, Troubles troubles, Settings settings)
    : IConnectionListenerFactory
{
    /// <summary>Bytes that are buffered for a connection in each direction, and by the operating system once more.</summary>
    public const int Buffered = 16 << 10;

    /// <summary>Bytes of memory for each connection: its buffers, and room for a small request with its answer.</summary>
    const int BytesOfLine = 2 * Buffered + 2 * Requests.Small;

    /// <summary>Connections that a web server on this machine can pass on.
    /// The one in docs/server.md needs two for each player, and has 30,000.</summary>
    const int MostPassedOn = 9000;

    /// <summary>A third of the open files: each connection may send a file, which is open meanwhile, and the rest is for everything else.</summary>
    static readonly int _mostLines = Math.Min(MostPassedOn, Machine.OpenFiles / 3);

    /// <summary>Bytes of memory that all connections may take. The database may need as much on the same machine,
    /// and the rest of the server, too.</summary>
    static readonly long _mostBytes = Machine.Memory / 4;

    readonly SocketTransportFactory _sockets = new(options, loggers);
    readonly HashSet<Line> _lines = [];
    long _bytes;

    /// <summary>An open connection. It counts until its last byte is sent or given up, also if nobody reads it any more.</summary>
    public sealed class Line : ConnectionContext
    {
        readonly Connections _all;
        readonly ConnectionContext _connection;

        internal long Bytes { get; set; } = BytesOfLine;
        internal long UsedAt { get; private set; } = Environment.TickCount64;

        /// <summary>Sender of the present request; before the first one, the opener of the connection, such as a web server.</summary>
        internal Sender Sender { get; private set; }

        /// <summary>The player or the network for whom the connection counts. Players of an earlier day count by themselves, so that newcomers in the
        /// same network can't crowd them out.</summary>
        internal string CountsFor => Sender.IsOld ? Sender.Player : Sender.Network;

        internal Line(Connections all, ConnectionContext connection) =>
            (_all, _connection, Sender) = (all, connection, new((connection.RemoteEndPoint as IPEndPoint)?.Address));

        /// <summary>Called when a request begins.</summary>
        public void Begin(Sender sender)
        {
            lock (_all._lines) (Sender, UsedAt) = (sender, Environment.TickCount64);
            _all.Count(this);
        }

        /// <summary>Takes memory for a large request or its answer.</summary>
        public void Take(long bytes) => _all.Take(this, bytes);

        /// <summary>Called when the answer was sent: frees all memory that the request took.</summary>
        public void End() => _all.Take(this, BytesOfLine - Bytes);

        public override async ValueTask DisposeAsync()
        {
            try
            {
                await _connection.DisposeAsync();
            }
            finally
            {
                lock (_all._lines) _all.Remove(this);
            }
        }

        public override void Abort(ConnectionAbortedException reason) => _connection.Abort(reason);
        public override string ConnectionId { get => _connection.ConnectionId; set => _connection.ConnectionId = value; }
        public override IFeatureCollection Features => _connection.Features;
        public override IDictionary<object, object?> Items { get => _connection.Items; set => _connection.Items = value; }
        public override IDuplexPipe Transport { get => _connection.Transport; set => _connection.Transport = value; }
        public override CancellationToken ConnectionClosed { get => _connection.ConnectionClosed; set => _connection.ConnectionClosed = value; }
        public override EndPoint? LocalEndPoint { get => _connection.LocalEndPoint; set => _connection.LocalEndPoint = value; }
        public override EndPoint? RemoteEndPoint { get => _connection.RemoteEndPoint; set => _connection.RemoteEndPoint = value; }
    }

    public async ValueTask<IConnectionListener> BindAsync(EndPoint place, CancellationToken stop) =>
        new Listener(await _sockets.BindAsync(place, stop), Accept);

    Line Accept(ConnectionContext connection)
    {
        var line = new Line(this, connection);
        connection.Features.Set(line);
        // A web server opens connections for everybody: only their first request tells for whom, so they count from then on.
        if (!settings.IsBehindWebServer) Count(line);
        return line;
    }

    void Count(Line line)
    {
        lock (_lines)
        {
            if (!_lines.Add(line)) return;
            _bytes += line.Bytes;
        }
        CloseMostCrowded();
    }

    void Take(Line line, long bytes)
    {
        lock (_lines)
        {
            line.Bytes += bytes;
            if (_lines.Contains(line)) _bytes += bytes;
        }
        if (bytes > 0) CloseMostCrowded();
    }

    void Remove(Line line)
    {
        if (_lines.Remove(line)) _bytes -= line.Bytes;
    }

    void CloseMostCrowded()
    {
        List<Line> closed = [];
        lock (_lines)
        {
            if (_lines.Count <= _mostLines && _bytes <= _mostBytes) return;
            // Make room for many at once, so that this is rare while somebody opens very many.
            foreach (var line in FindMostCrowded())
            {
                if (_lines.Count <= _mostLines * 0.9 && _bytes <= _mostBytes * 0.9) break;
                Remove(line);
                closed.Add(line);
            }
        }
        foreach (var line in closed)
        {
            // Many friends may have one address, such as a school's: the log must not name it as an attacker's.
            if (!line.Sender.IsOld) troubles.NoteRefusal(line.Sender.IP);
            line.Abort(new("There are too many connections."));
        }
    }

    /// <summary>Returns all connections, those of the network first that takes most.
    /// Once it takes no more than the next one, both take turns, and so on.</summary>
    IEnumerable<Line> FindMostCrowded()
    {
        var taken = _lines.GroupBy(static line => line.CountsFor)
            .ToDictionary(static lines => lines.Key, static lines => lines.Sum(static line => line.Bytes));
        return _lines.GroupBy(static line => line.Sender.Network).SelectMany(network =>
        {
            var left = network.Sum(static line => line.Bytes);
            // A network first loses connections of whoever takes most there, and of these the one that was unused for longest.
            return network.OrderByDescending(line => taken[line.CountsFor]).ThenBy(static line => line.UsedAt)
                .Select(line => (Line: line, Left: (left -= line.Bytes) + line.Bytes)).ToList();
        }).OrderByDescending(static each => each.Left).Select(static each => each.Line).ToList();
    }

    sealed class Listener(IConnectionListener sockets, Func<ConnectionContext, Line> accept) : IConnectionListener
    {
        public EndPoint EndPoint => sockets.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop)
        {
            try
            {
                return await sockets.AcceptAsync(stop) is { } connection ? accept(connection) : null;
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
