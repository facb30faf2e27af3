using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http.Features;

namespace Fernwick.CloudServer;

/// The open connections. Nobody is turned away: if there are too many, the oldest one is closed. Games open another one when they need it.
public sealed class Connections(Troubles troubles)
{
    /// Bytes that a connection takes without a limit of its own: for what is sent and not yet read, and for a small request with its answer.
    public const int Bytes = 64 << 10;

    /// Leaves files for the database and for what games send, and memory for large requests.
    public static int Most { get; } = (int)Math.Min(Machine.OpenFiles / 2, Machine.Memory / 4 / Bytes);

    readonly LinkedList<ConnectionContext> _fromOldest = [];

    /// Called by Kestrel for each new connection.
    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var place = new LinkedListNode<ConnectionContext>(connection);
        connection.Features.Set(place);
        Add(place);
        try
        {
            await next(connection);
        }
        finally
        {
            Remove(place);
        }
    }

    void Add(LinkedListNode<ConnectionContext> place)
    {
        ConnectionContext? closed = null;
        lock (_fromOldest)
        {
            _fromOldest.AddLast(place);
            if (_fromOldest.Count > Most)
            {
                closed = _fromOldest.First!.Value;
                _fromOldest.RemoveFirst();
            }
        }
        if (closed is null) return;
        troubles.NoteRefusal((closed.RemoteEndPoint as System.Net.IPEndPoint)?.Address);
        closed.Abort(new("There are too many connections."));
    }

    void Remove(LinkedListNode<ConnectionContext> place)
    {
        lock (_fromOldest)
            if (place.List is not null) _fromOldest.Remove(place);
    }

    /// Keeps the connection of this request open until the result is disposed. After that it counts as new.
    public IDisposable Keep(HttpContext context)
    {
        var place = context.Features.GetRequiredFeature<LinkedListNode<ConnectionContext>>();
        Remove(place);
        return new Kept(() => Add(place));
    }

    sealed class Kept(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
