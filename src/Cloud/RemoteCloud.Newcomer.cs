using System.Net.Http.Json;
using System.Security.Cryptography;
using System.Text;

namespace Fernwick;

public sealed partial class RemoteCloud
{
    /// Secret that only this game knows. Each server gets a different hash of it, so that none can pretend to be the player at another one.
    public string Secret { get; init; } = $"{Guid.NewGuid():N}{Guid.NewGuid():N}";

    string? _server;

    /// Returns the first pass for a server. If the game has used the same server at another address before, the pass is for the same player.
    async Task<string> Introduce(CancellationToken stop)
    {
        var server = await FindServer(stop);
        var secret = Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(Secret), Encoding.UTF8.GetBytes(server)));
        using var welcomed = Check(await Send(HttpMethod.Post, "newcomer", JsonContent.Create(new { secret }), stop));
        return CheckPass(await ReadAnswer<string>(welcomed, stop));
    }

    /// Returns the ID of the server at this address. A failed request clears the cached one, since another server may have taken its place.
    async Task<string> FindServer(CancellationToken stop)
    {
        if (_server is { } known) return known;
        using var response = Check(await Send(HttpMethod.Get, "server", null, stop));
        return _server = await ReadAnswer<string>(response, stop);
    }
}
