using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Fernwick;

public sealed partial class RemoteCloud
{
    /// <summary>Secret that only this game knows. Each server gets a different hash of it,
    /// so that none can pretend to be the player at another one.</summary>
    public string Secret { get; init; } = $"{Guid.NewGuid():N}{Guid.NewGuid():N}";

    /// <summary>Servers that the player knows. This computer is a newcomer to all others.</summary>
    public IReadOnlyCollection<KnownServer> Known { get; set; } = [];

    /// <summary>Address of the server, in the form that `KnownServer` has.</summary>
    public string Place { get; } = $"{address}".TrimEnd('/');

    string? _server;

    /// <summary>Called when the player has said that this is a known server.
    /// The next request signs this computer in as the player of that server.</summary>
    public void Recognise(IReadOnlyCollection<KnownServer> known) => (Known, pass, _server) = (known, "", null);

    /// <summary>Returns the first pass for a server. At all addresses at which the player knows this server,
    /// the pass is for the same player.</summary>
    async Task<string> Introduce(CancellationToken stop)
    {
        var server = await FindServer(stop);
        var secret = Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(Secret), Encoding.UTF8.GetBytes(server)));
        using var welcomed = Check(await Send(HttpMethod.Post, "newcomer", JsonContent.Create(new { secret }), stop));
        return CheckPass(await ReadAnswer<string>(welcomed, stop));
    }

    /// <summary>Returns the name of the server at this address. A failed request clears the cached one,
    /// since another server may have taken its place.</summary>
    public async Task<string> FindServer(CancellationToken stop = default)
    {
        if (_server is { } cached) return cached;
        using var response = Check(await Send(HttpMethod.Get, "server", null, stop));
        var id = CheckLength(await ReadAnswer<string>(response, stop));
        if (!id.All(char.IsAsciiLetterOrDigit)) throw new JsonException("This is no ID.");
        return _server = KnownServer.NameOf(id, Place, Known);
    }
}
