using System.Net.Sockets;
using System.Text;
using Npgsql;

namespace Fernwick;

/// <summary>Stands between a server and its database, and can lose the answer to a statement.</summary>
sealed class LostAnswers : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("line").FullName;
    readonly Socket _listener = new(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
    readonly string _database;

    public LostAnswers(string database)
    {
        var settings = new NpgsqlConnectionStringBuilder(database);
        var socket = $".s.PGSQL.{settings.Port}";
        _database = Path.Combine(settings.Host!, socket);
        settings.Host = _folder;
        Database = settings.ConnectionString;
        _listener.Bind(new UnixDomainSocketEndPoint(Path.Combine(_folder, socket)));
        _listener.Listen();
        _ = Serve();
    }

    public string Database { get; }

    /// <summary>Text of a statement whose answer gets lost: the connection ends when the database has answered. Null again after that.</summary>
    public string? Loses { get; set; }

    public void Dispose()
    {
        _listener.Dispose();
        Directory.Delete(_folder, true);
    }

    async Task Serve()
    {
        while (true) _ = Pass(await _listener.AcceptAsync());
    }

    async Task Pass(Socket server)
    {
        using var line = new Socket(AddressFamily.Unix, SocketType.Stream, ProtocolType.Unspecified);
        await line.ConnectAsync(new UnixDomainSocketEndPoint(_database));
        var isLost = false;
        await Task.WhenAny(Copy(server, line, sent => isLost |= Loses is { } lost && sent.Contains(lost)), Copy(line, server, _ =>
        {
            if (!isLost) return;
            Loses = null;
            server.Dispose();
        }));
        server.Dispose();
    }

    static async Task Copy(Socket from, Socket to, Action<string> look)
    {
        var bytes = new byte[1 << 16];
        while (await from.ReceiveAsync(bytes) is > 0 and var count)
        {
            look(Encoding.UTF8.GetString(bytes, 0, count));
            await to.SendAsync(bytes.AsMemory(0, count));
        }
    }
}
